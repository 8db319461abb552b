/** The request function and the clients of the backend, under one name space. */
export {USER_NOT_FOUND} from '@/core/constants';

export * from '@/core/request/apiCall';
export * from '@/core/request/objectStorage';
export * from '@/around/pushChannel';
export * from '@/core/request/session';
export * from '@/core/request/signInService';
export * from '@/api/auth';
export * from '@/api/credits';
export * from '@/api/documentation';
export * from '@/api/download';
export * from '@/api/email';
export * from '@/api/favorites';
export * from '@/api/files';
export * from '@/api/inquirers';
export * from '@/api/invitationCodes';
export * from '@/api/messages';
export * from '@/api/notifications';
export * from '@/api/operations';
export * from '@/api/organization';
export type * from '@/api/organizationRecords';
export * from '@/api/prospects';
export * from '@/api/registrations';
export * from '@/api/sharing';
export * from '@/api/tradeFile';
export * from '@/api/userInfo';
export type * from '@/core/request/types';
export type {ClientResult, DownloadedFile, PagedList} from '@/api/results';
