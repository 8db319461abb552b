import {createStore, type StoreApi} from 'zustand';
import {
  exportOrganizationPointsDetails,
  getOrganization,
  getOrganizationPoints,
  getOrganizationPointsAnalytics,
  getOrganizationUser,
  listOrganizationPointsDetails,
  listOrganizationUsers,
  respondOrganizationInvitation,
  type ExportPointsDetailsQuery,
  type InvitationAnswer,
  type ListUsersQuery,
  type PointsDetailsQuery,
} from '@/api/organization';
import type {
  MemberQuota,
  OrganizationMember,
  OrganizationMemberDetail,
  OrganizationMemberPage,
  OrganizationRecord,
  OrgPointsAccount,
  OrgPointsAnalytics,
  OrgLedgerPage,
} from '@/api/organizationRecords';
import type {ClientResult, DownloadedFile} from '@/api/results';
import {createQuestions} from '@/core/questions';
import {showToast} from '@/core/toast';
import type {LoadPhase} from '@/core/loadPhase';
import type {UserInfo} from '@/core/request/types';
import {keepIfSame} from '@/core/sameValue';
import type {AuthData} from '@/core/session/types';
import {keepFresh, tellMoment} from '@/state/freshness/freshness';
import {createListReader, type ListReader} from '@/state/lists/listReader';
import {
  handOver,
  inviteMember,
  limitMember,
  removeMember,
  type Invitation,
  type QuotaRequest,
  type Transfer,
} from './memberChanges';
import {teamNewsOf} from './teamNews';

type OrgId = number | null;

/**
 * The operations stay the same for the whole run of the app and never throw. One that reads gives null after a failure;
 * one that changes something gives its result, with the reason.
 */
export interface OrgState {
  organization: OrganizationRecord | null;
  setOrganization(organization: OrganizationRecord | null): void;
  currentOrgId: OrgId;
  setCurrentOrgId(orgId: OrgId): void;
  members: OrganizationMember[];
  /** There are others, whom nobody has named: a page of a large organisation is missing, or all are. */
  hasMoreMembers: boolean;
  membersPhase: LoadPhase;
  refreshMembers(orgId?: OrgId): Promise<OrganizationMember[]>;
  refreshOrganization(orgId?: OrgId): Promise<OrganizationRecord | null>;
  inviteOrganizationUser(orgId: number, invitation: Invitation): Promise<ClientResult<OrganizationRecord>>;
  /** Answers the user's own invitation. */
  respondOrganizationInvitation(
    orgId: number,
    answer: {action: InvitationAnswer},
  ): Promise<ClientResult<OrganizationRecord>>;
  fetchOrganizationUsers(orgId: number, query?: ListUsersQuery): Promise<OrganizationMemberPage | null>;
  fetchOrganizationUser(orgId: number, userId: string): Promise<OrganizationMemberDetail | null>;
  updateOrganizationUserQuota(
    orgId: number,
    userId: string,
    quota: QuotaRequest,
  ): Promise<ClientResult<MemberQuota>>;
  removeOrganizationUser(orgId: number, userId: string): Promise<ClientResult<OrganizationRecord>>;
  transferSuperAdmin(orgId: number, transfer: Transfer): Promise<ClientResult<Transfer>>;
  fetchOrganizationPoints(orgId?: OrgId): Promise<OrgPointsAccount | null>;
  fetchOrganizationPointsAnalytics(orgId?: OrgId): Promise<OrgPointsAnalytics | null>;
  fetchOrganizationPointsDetails(orgId: number, query?: PointsDetailsQuery): Promise<OrgLedgerPage | null>;
  exportOrganizationPointsDetails(
    orgId: number,
    query?: ExportPointsDetailsQuery,
  ): Promise<ClientResult<DownloadedFile>>;
}

/** What the store is told of the stores around it. */
interface OrgSurroundings {
  session: AuthData | null;
  /** Null while the signed-in user's record is not loaded. */
  userInfo: UserInfo | null;
  refreshCredit(): Promise<unknown>;
}

export interface OrgStore {
  store: StoreApi<OrgState>;
  /** Tells the store what is around it now; a new session or organisation starts its loads. */
  follow(now: OrgSurroundings): void;
  /** Has the members read again when they may have changed, until the returned function is called. */
  listen(): () => void;
}

const MEMBERS_PER_PAGE = 100;
const NO_MEMBERS = {members: [], hasMoreMembers: false, membersPhase: 'unread' as const};
const NOBODY = {organization: null, currentOrgId: null, ...NO_MEMBERS};

/** Keeps the signed-in user's organisation with its members. */
export function createOrgStore(): OrgStore {
  let around: OrgSurroundings = {session: null, userInfo: null, refreshCredit: () => Promise.resolve()};
  let lastUserId: string | undefined;
  let loadedFor = '';
  const questions = createQuestions(() => `${around.session?.accessToken} ${store.getState().currentOrgId}`);
  /** Whose members are asked for. */
  let membersOf: OrgId = null;
  /** Of the last question for them. */
  let membersFailure: {noAnswer?: boolean} | undefined;
  /** The organisation whose invitation was answered here. */
  let answeredOrgId: OrgId = null;

  /** Logs a failure; the screens tell the user. */
  function valueOf<Data>(operation: string, result: ClientResult<Data>): Data | null {
    const {success, data, error, noAnswer} = result;
    if (success && data) return data;
    console.error(`${operation} failed:`, error);
    // Whoever was offered this has another role by now, or his invitation no longer stands.
    if (!noAnswer) tellMoment('teamRefused');
    return null;
  }

  const store: StoreApi<OrgState> = createStore<OrgState>((set, get) => {
    function resolveOrgId(orgId?: OrgId): OrgId {
      const resolved = orgId ?? get().currentOrgId;
      if (resolved === null) console.error('resolveOrgId failed: orgId is required');
      return resolved;
    }

    async function reload(orgId: number) {
      await get().refreshOrganization(orgId);
      await get().refreshMembers(orgId);
    }

    /** What a refusal tells of the team is read again. */
    async function change<Data>(operation: string, request: Promise<ClientResult<Data>>) {
      const result = await request;
      if (!valueOf(operation, result) && !result.noAnswer) tellMoment('teamChangeRefused');
      return result;
    }

    /** The same for what moves members in or out, or gives them another role. */
    async function changeMembers<Data>(
      operation: string,
      orgId: number,
      request: Promise<ClientResult<Data>>,
    ) {
      const result = await change(operation, request);
      if (result.success) await reload(orgId);
      return result;
    }

    return {
      ...NOBODY,
      setOrganization: organization => set({organization}),
      setCurrentOrgId: currentOrgId => set({currentOrgId}),

      async refreshMembers(orgId) {
        const id = resolveOrgId(orgId);
        if (id === null) return [];
        membersOf = id;
        await members.load();
        return get().members;
      },

      async refreshOrganization(orgId) {
        const id = resolveOrgId(orgId);
        if (id === null) return get().organization;
        const result = await questions.ask('organisation', getOrganization(id), () =>
          get().refreshOrganization(id),
        );
        const organization = result && valueOf('refreshOrganization', result);
        if (organization) set({organization: keepIfSame(organization, get().organization)});
        return get().organization;
      },

      inviteOrganizationUser: (orgId, invitation) =>
        changeMembers('inviteOrganizationUser', orgId, inviteMember(orgId, invitation, findMember)),

      async respondOrganizationInvitation(orgId, answer) {
        const result = await respondOrganizationInvitation(orgId, answer);
        if (result.success) answeredOrgId = orgId;
        if (valueOf('respondOrganizationInvitation', result) && answer.action === 'accept') {
          await reload(orgId);
          await around.refreshCredit();
        }
        return result;
      },

      fetchOrganizationUsers: async (orgId, query) =>
        valueOf('fetchOrganizationUsers', await listOrganizationUsers(orgId, query)),

      async fetchOrganizationUser(orgId, userId) {
        const rowOf = () => get().members.find(({user_id}) => user_id === userId);
        const held = rowOf();
        const member = valueOf('fetchOrganizationUser', await getOrganizationUser(orgId, userId));
        // He may have joined, or spent something, since the list was read. What has changed here meanwhile is newer.
        if (member && orgId === membersOf && rowOf() === held)
          members.change(rows => rows.map(row => (row.user_id === userId ? keepIfSame(member, row) : row)));
        return member;
      },

      async updateOrganizationUserQuota(orgId, userId, request) {
        const result = await change('updateOrganizationUserQuota', limitMember(orgId, userId, request));
        const quota = result.success && result.data;
        if (quota && orgId === membersOf)
          members.change(rows => rows.map(row => (row.user_id === userId ? {...row, quota} : row)));
        return result;
      },

      removeOrganizationUser: (orgId, userId) =>
        changeMembers('removeOrganizationUser', orgId, removeMember(orgId, userId)),

      transferSuperAdmin: (orgId, transfer) =>
        changeMembers('transferSuperAdmin', orgId, handOver(orgId, transfer)),

      async fetchOrganizationPoints(orgId) {
        const id = resolveOrgId(orgId);
        return id === null ? null : valueOf('fetchOrganizationPoints', await getOrganizationPoints(id));
      },

      async fetchOrganizationPointsAnalytics(orgId) {
        const id = resolveOrgId(orgId);
        if (id === null) return null;
        return valueOf('fetchOrganizationPointsAnalytics', await getOrganizationPointsAnalytics(id));
      },

      fetchOrganizationPointsDetails: async (orgId, query) =>
        valueOf('fetchOrganizationPointsDetails', await listOrganizationPointsDetails(orgId, query)),

      async exportOrganizationPointsDetails(orgId, query) {
        const result = await exportOrganizationPointsDetails(orgId, query);
        valueOf('exportOrganizationPointsDetails', result);
        return result;
      },
    };
  });

  const members: ListReader<OrganizationMember> = createListReader<OrganizationMember>({
    failure: 'Failed to fetch the members:',
    retries: questions,
    question: () =>
      around.session && membersOf !== null
        ? {userId: around.session.userId, filter: String(membersOf)}
        : undefined,
    readPage: (page, orgId) => listOrganizationUsers(Number(orgId), {page, page_size: MEMBERS_PER_PAGE}),
    keyOf: ({user_id}) => user_id,
    get: () => ({rows: store.getState().members, phase: store.getState().membersPhase}),
    set: ({rows, phase: membersPhase, hasMore: hasMoreMembers}) =>
      store.setState({members: rows, membersPhase, hasMoreMembers}),
    onEnd(failure) {
      membersFailure = failure;
      if (!failure) return;
      console.error('fetchOrganizationUsers failed:', failure.error);
      // Whoever is refused may no longer see them. Without an answer nothing is known of some.
      if (!failure.noAnswer) {
        store.setState({...NO_MEMBERS, membersPhase: 'failed'});
        tellMoment('teamRefused');
      } else if (store.getState().membersPhase === 'failed') store.setState({hasMoreMembers: true});
    },
  });

  /** False when there is none, and nothing when that can't be said. */
  async function findMember(isWanted: (member: OrganizationMember) => boolean) {
    return (await members.find(isWanted)) ?? (membersFailure ? undefined : false);
  }

  /** Loads once for each pair of session and organisation, whichever of the two comes last. */
  function loadWhatIsNew() {
    const {currentOrgId, refreshOrganization, refreshMembers} = store.getState();
    const token = around.session?.accessToken;
    // An invitee and a former member have the id too, but would only be refused.
    const isOutside = (around.userInfo?.org_status || 'active') !== 'active';
    const wanted = token && currentOrgId !== null && !isOutside ? `${currentOrgId} ${token}` : '';
    if (wanted === loadedFor) return;
    loadedFor = wanted;
    if (!wanted) return;
    void refreshOrganization(currentOrgId);
    void refreshMembers(currentOrgId);
  }

  store.subscribe(({currentOrgId}, before) => {
    if (currentOrgId === before.currentOrgId) return;
    if (before.currentOrgId !== null) store.setState(NO_MEMBERS);
    membersOf = currentOrgId;
    loadWhatIsNew();
  });

  return {
    store,

    listen() {
      const stop = keepFresh('teamMembers', moment => loadedFor && members.refresh(moment));
      return () => {
        stop();
        questions.stop();
      };
    },

    follow(now) {
      const {userInfo: formerInfo} = around;
      around = now;
      const {session, userInfo} = now;
      if (session && session.userId !== lastUserId) {
        if (lastUserId !== undefined) store.setState(NOBODY);
        lastUserId = session.userId;
      }
      // Right after a change of user the former one's record may still be there.
      if (userInfo && userInfo.user_id === session?.userId) {
        const {user_id, org_id, org_status} = userInfo;
        if (org_id !== formerInfo?.org_id || user_id !== formerInfo?.user_id)
          store.setState(org_id ? {currentOrgId: org_id} : NOBODY);
        const news = teamNewsOf(formerInfo, userInfo, answeredOrgId);
        if (news) showToast(...news);
        if (org_status !== 'pending') answeredOrgId = null;
      }
      loadWhatIsNew();
    },
  };
}
