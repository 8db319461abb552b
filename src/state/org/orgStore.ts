import {createStore, type StoreApi} from 'zustand';
import {
  exportOrganizationPointsDetails,
  getOrganization,
  getOrganizationPoints,
  getOrganizationPointsAnalytics,
  getOrganizationUser,
  inviteOrganizationUser,
  listOrganizationPointsDetails,
  listOrganizationUsers,
  removeOrganizationUser,
  respondOrganizationInvitation,
  transferSuperAdmin,
  updateOrganizationUserQuota,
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
  OrganizationRole,
  OrgPointsAccount,
  OrgPointsAnalytics,
  OrgLedgerPage,
} from '@/api/organizationRecords';
import type {ClientResult, DownloadedFile} from '@/api/results';
import {createAnswerOrder} from '@/core/answerOrder';
import {showToast} from '@/core/toast';
import {phaseAfterFailure, type LoadPhase} from '@/core/loadPhase';
import {refusalText} from '@/core/request/failureText';
import {lostActionText, traceLostAction} from '@/core/request/lostAnswer';
import type {UserInfo} from '@/core/request/types';
import {createRetries} from '@/core/request/retries';
import {hasSameRows, keepIfSame} from '@/core/sameValue';
import type {AuthData} from '@/core/session/types';
import {keepFresh, tellMoment} from '@/state/freshness/freshness';

type OrgId = number | null;

/** The operations never fail and stay the same for the whole run of the app; null tells of a failure. */
export interface OrgState {
  /** What to tell the user after an operation gave null: the server's reason, or the given text where it had none. */
  reasonOr(fallback: string): string;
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
  inviteOrganizationUser(
    orgId: number,
    invitation: {email?: string; phone?: string; user_role?: OrganizationRole},
  ): Promise<OrganizationRecord | null>;
  /** Answers the user's own invitation. */
  respondOrganizationInvitation(
    orgId: number,
    answer: {action: InvitationAnswer},
  ): Promise<OrganizationRecord | null>;
  fetchOrganizationUsers(orgId: number, query?: ListUsersQuery): Promise<OrganizationMemberPage | null>;
  fetchOrganizationUser(orgId: number, userId: string): Promise<OrganizationMemberDetail | null>;
  updateOrganizationUserQuota(
    orgId: number,
    userId: string,
    quota: {quota_enabled: boolean; quota_points?: number | null},
  ): Promise<MemberQuota | null>;
  removeOrganizationUser(orgId: number, userId: string): Promise<OrganizationRecord | null>;
  transferSuperAdmin(
    orgId: number,
    transfer: {new_super_admin_user_id: string},
  ): Promise<{new_super_admin_user_id: string} | null>;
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
  refreshCredit(): Promise<void>;
}

export interface OrgStore {
  store: StoreApi<OrgState>;
  /** Tells the store what is around it now; a new session or organisation starts its loads. */
  follow(now: OrgSurroundings): void;
  /** Has the members read again when they may have changed, until the returned function is called. */
  listen(): () => void;
}

const MEMBERS_PAGE = 100;
const NO_MEMBERS = {members: [], hasMoreMembers: false, membersPhase: 'unread' as const};
const NOBODY = {organization: null, currentOrgId: null, ...NO_MEMBERS};

/**
 * The result of a change, also when its answer was lost: `look` reads the member and gives what that answer would have
 * held, or null when nothing has changed.
 */
async function settled<Data>(
  request: Promise<ClientResult<Data>>,
  orgId: number,
  userId: string,
  look: (member: ClientResult<OrganizationMemberDetail>) => Data | null,
): Promise<ClientResult<Data>> {
  const result = await request;
  if (!result.noAnswer) return result;
  let found: Data | null = null;
  const happened = await traceLostAction(async () => {
    const member = await getOrganizationUser(orgId, userId);
    if (member.noAnswer) return undefined;
    found = look(member);
    return found !== null;
  });
  if (happened) return {success: true, data: found!};
  return {...result, error: lostActionText(happened, result.error)};
}

/** All members, page by page. What came before a page that nobody answered is given beside `noAnswer`. */
async function listMembers(orgId: number): Promise<ClientResult<OrganizationMemberPage>> {
  const first = await listOrganizationUsers(orgId, {page: 1, page_size: MEMBERS_PAGE});
  const {items = [], total = 0} = first.data ?? {};
  // By id, since a new member moves the others on to the next page.
  const members = new Map(items.map(member => [member.user_id, member]));
  let last = first;
  for (let page = 2; members.size < total && last.data?.items.length; page += 1) {
    last = await listOrganizationUsers(orgId, {page, page_size: MEMBERS_PAGE});
    for (const member of last.data?.items ?? []) members.set(member.user_id, member);
  }
  if (!first.data) return first;
  return {...first, noAnswer: last.noAnswer, data: {...first.data, items: [...members.values()]}};
}

/** Keeps the signed-in user's organisation with its members. */
export function createOrgStore(): OrgStore {
  let around: OrgSurroundings = {session: null, userInfo: null, refreshCredit: () => Promise.resolve()};
  let lastUserId: string | undefined;
  let loadedFor = '';
  const organizationOrder = createAnswerOrder();
  const membersOrder = createAnswerOrder();
  const retries = createRetries();
  let memberLoads = 0;
  let lastError: string | undefined;
  /** The organisation whose invitation was answered here. */
  let answeredOrgId: OrgId = null;

  /** Logs a failure; the screens tell the user. */
  function valueOf<Data>(operation: string, result: ClientResult<Data>): Data | null {
    const {success, data, error, noAnswer} = result;
    if (success && data) return data;
    console.error(`${operation} failed:`, error);
    lastError = error;
    // Whoever was offered this has another role by now, or his invitation no longer stands.
    if (!noAnswer) tellMoment('teamRefused');
    return null;
  }

  function changed<Data>(operation: string, result: ClientResult<Data>): Data | null {
    const answer = valueOf(operation, result);
    if (!answer && !result.noAnswer) tellMoment('teamChangeRefused');
    return answer;
  }

  const store = createStore<OrgState>((set, get) => {
    function resolveOrgId(orgId?: OrgId): OrgId {
      const resolved = orgId ?? get().currentOrgId;
      if (resolved === null) console.error('resolveOrgId failed: orgId is required');
      return resolved;
    }

    /** Takes note of who asks for which organisation; the result tells whether that still holds. */
    function rememberAsker() {
      const token = around.session?.accessToken;
      const {currentOrgId} = get();
      return () => token === around.session?.accessToken && currentOrgId === get().currentOrgId;
    }

    async function reload(orgId: number) {
      await get().refreshOrganization(orgId);
      await get().refreshMembers(orgId);
    }

    /** Carries a change out and then reloads what it affects. */
    async function change<Data>(operation: string, orgId: number, request: Promise<ClientResult<Data>>) {
      const answer = changed(operation, await request);
      if (answer) await reload(orgId);
      return answer;
    }

    return {
      ...NOBODY,
      reasonOr: fallback => refusalText(lastError, fallback),
      setOrganization: organization => set({organization}),
      setCurrentOrgId: currentOrgId => set({currentOrgId}),

      async refreshMembers(orgId) {
        const id = resolveOrgId(orgId);
        if (id === null) return [];
        const isWanted = rememberAsker();
        const number = membersOrder.ask();
        memberLoads += 1;
        const result = await listMembers(id);
        memberLoads -= 1;
        if (!isWanted()) return result.data?.items ?? [];
        const page = valueOf('fetchOrganizationUsers', result);
        retries.note('members', result.noAnswer, () => isWanted() && get().refreshMembers(id));
        const {members: held, membersPhase} = get();
        if (membersOrder.isOutdated(number)) return held;
        if (result.noAnswer && (!page || membersPhase === 'read')) {
          // Nothing is known of some members, so those held stay.
          set({
            hasMoreMembers: membersPhase !== 'read' || get().hasMoreMembers,
            membersPhase: phaseAfterFailure(membersPhase),
          });
        } else if (page) {
          membersOrder.show(number);
          const known = new Map(held.map(member => [member.user_id, member]));
          const members = page.items.map(member => keepIfSame(member, known.get(member.user_id) ?? member));
          set({
            members: hasSameRows(members, held) ? held : members,
            hasMoreMembers: (page.total ?? 0) > members.length,
            membersPhase: 'read',
          });
        } else set({members: [], hasMoreMembers: false, membersPhase: 'failed'});
        return get().members;
      },

      async refreshOrganization(orgId) {
        const id = resolveOrgId(orgId);
        if (id === null) return get().organization;
        const isWanted = rememberAsker();
        const number = organizationOrder.ask();
        const result = await getOrganization(id);
        if (!isWanted()) return get().organization;
        retries.note('organisation', result.noAnswer, () => isWanted() && get().refreshOrganization(id));
        const organization = valueOf('refreshOrganization', result);
        if (!organization) return get().organization;
        if (!organizationOrder.isOutdated(number)) {
          organizationOrder.show(number);
          set({organization: keepIfSame(organization, get().organization)});
        }
        return organization;
      },

      inviteOrganizationUser: (orgId, invitation) =>
        change('inviteOrganizationUser', orgId, inviteOrganizationUser(orgId, invitation)),

      async respondOrganizationInvitation(orgId, answer) {
        const result = await respondOrganizationInvitation(orgId, answer);
        if (result.success) answeredOrgId = orgId;
        const record = valueOf('respondOrganizationInvitation', result);
        if (record && answer.action === 'accept') {
          await reload(orgId);
          await around.refreshCredit();
        }
        return record;
      },

      fetchOrganizationUsers: async (orgId, query) =>
        valueOf('fetchOrganizationUsers', await listOrganizationUsers(orgId, query)),

      fetchOrganizationUser: async (orgId, userId) =>
        valueOf('fetchOrganizationUser', await getOrganizationUser(orgId, userId)),

      async updateOrganizationUserQuota(orgId, userId, request) {
        const {quota_enabled, quota_points = null} = request;
        const result = await settled(
          updateOrganizationUserQuota(orgId, userId, request),
          orgId,
          userId,
          ({data}) => {
            const isSet =
              data?.quota.quota_enabled === quota_enabled && data.quota.quota_points === quota_points;
            return isSet ? data.quota : null;
          },
        );
        const quota = changed('updateOrganizationUserQuota', result);
        const {currentOrgId, members} = get();
        if (quota && orgId === currentOrgId && members.some(member => member.user_id === userId)) {
          set({members: members.map(member => (member.user_id === userId ? {...member, quota} : member))});
        }
        return quota;
      },

      removeOrganizationUser: (orgId, userId) =>
        change(
          'removeOrganizationUser',
          orgId,
          settled(removeOrganizationUser(orgId, userId), orgId, userId, ({data, isMissing}) =>
            isMissing || data?.status === 'inactive' ? {id: orgId} : null,
          ),
        ),

      transferSuperAdmin: (orgId, transfer) =>
        change(
          'transferSuperAdmin',
          orgId,
          settled(
            transferSuperAdmin(orgId, transfer),
            orgId,
            transfer.new_super_admin_user_id,
            // Whoever has handed over the lead may no longer ask.
            ({success, data}) => (!success || data?.user_role === 'super_admin' ? transfer : null),
          ),
        ),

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
    loadWhatIsNew();
  });

  /** The question whether to join goes away with the invitation. */
  function tellOfLostInvitation(before: UserInfo | null, now: UserInfo) {
    const wasAsked = before?.user_id === now.user_id && before.org_status === 'pending';
    const isAsked = now.org_status === 'pending' && now.org_id === before?.org_id;
    if (!wasAsked || isAsked) return;
    if (before.org_id !== answeredOrgId) {
      const hasJoined = now.org_status === 'active' && now.org_id === before.org_id;
      showToast(hasJoined ? '您已加入该团队' : '团队邀请已失效', 'info');
    }
    answeredOrgId = null;
  }

  /** An administrator has removed him or switched him off, or the team is no more: his points are others from now on. */
  function tellOfLostTeam(before: UserInfo | null, now: UserInfo) {
    const wasMember = before?.user_id === now.user_id && before.org_id && before.org_status === 'active';
    if (!wasMember || (now.org_id === before.org_id && now.org_status === 'active')) return;
    const isSwitchedOff = now.org_id === before.org_id && now.org_status === 'inactive';
    const news = isSwitchedOff ? '您的团队账号已停用' : '您已不在原团队中';
    showToast(`${news}，小鱼干改用个人账户`, 'warning');
  }

  /** What is being read is new enough. */
  function readMembersAgain() {
    const {currentOrgId, refreshMembers} = store.getState();
    if (loadedFor && currentOrgId !== null && memberLoads === 0) void refreshMembers(currentOrgId);
  }

  return {
    store,

    listen() {
      const stops = [
        keepFresh('teamMembers', readMembersAgain),
        keepFresh('failedLoads', () => store.getState().membersPhase === 'failed' && readMembersAgain()),
      ];
      return () => [retries.stop, ...stops].forEach(stop => stop());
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
      const isOwnRecord = userInfo !== null && userInfo.user_id === session?.userId;
      if (
        isOwnRecord &&
        (userInfo.org_id !== formerInfo?.org_id || userInfo.user_id !== formerInfo?.user_id)
      ) {
        store.setState(userInfo.org_id ? {currentOrgId: userInfo.org_id} : NOBODY);
      }
      if (isOwnRecord) {
        tellOfLostInvitation(formerInfo, userInfo);
        tellOfLostTeam(formerInfo, userInfo);
      }
      loadWhatIsNew();
    },
  };
}
