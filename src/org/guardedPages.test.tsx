import {act, screen} from '@testing-library/react-native';
import type {ComponentType} from 'react';
import {getGlobalStorageManager} from '@/core/storage/instances';
import {setGlobalToastAdapter} from '@/core/toast';
import {SimpleNavigationContext, type SimpleNavigation} from '@/navigation/simpleNavigation';
import {CreditProvider} from '@/state/credits/CreditProvider';
import {OrgProvider} from '@/state/org/OrgProvider';
import {muteConsole} from '@/testing/muteConsole';
import {renderSignedIn} from '@/testing/renderSignedIn';
import {json, TestServer, type SentRequest} from '@/testing/testServer';
import {settle} from '@/testing/testWorkspace';
import {createStore} from 'zustand';
import {ApprovalPage} from './ApprovalPage';
import {OpsPage} from './OpsPage';
import {TeamManagementPage} from './TeamManagementPage';

const YESTERDAY = {
  user_id: 'u1',
  email: 'a@b.cn',
  phone: '86138',
  first_accessed: true,
  org_id: 7,
  org_status: 'active',
  org_role: 'member',
};
const TODAY = {...YESTERDAY, email: 'admin@quenmark.example', org_role: 'super_admin'};
const RIGHTS = {is_platform_admin: true, can_view: true, can_edit: true};

describe.each<[string, ComponentType, string, string]>([
  ['the team', TeamManagementPage, '团队管理', '仅团队管理员可以查看'],
  ['the applications', ApprovalPage, '注册审批', '无注册审批权限'],
  ['the operations', OpsPage, '运营中心', '无平台运营权限'],
])('%s', (_name, Page, heading, reason) => {
  it.each([
    ['opens for a right that is newer than what the device holds', TODAY, RIGHTS],
    ['turns somebody away on the word of the server alone', YESTERDAY, {}],
  ])('%s', async (_case, user, rights) => {
    muteConsole();
    await getGlobalStorageManager().set('own_record', YESTERDAY, {namespace: 'cache', type: 'local'});
    const word = Promise.withResolvers<void>();
    new TestServer().replyWith(async ({path}: SentRequest) => {
      if (path.startsWith('/user-info')) return word.promise.then(() => json(user));
      return json(path === '/platform/admin' ? {data: rights} : {id: 7, items: [], data: []});
    });
    const navigate = jest.fn();
    const told: string[] = [];
    setGlobalToastAdapter({show: text => told.push(text)});
    await renderSignedIn(
      <SimpleNavigationContext.Provider
        value={createStore(() => ({navigate}) as unknown as SimpleNavigation)}
      >
        <CreditProvider>
          <OrgProvider>
            <Page />
          </OrgProvider>
        </CreditProvider>
      </SimpleNavigationContext.Provider>,
    );
    expect(navigate).not.toHaveBeenCalled();
    word.resolve();
    await act(settle);
    expect(screen.queryAllByRole('heading', {name: heading})).toHaveLength(user === TODAY ? 1 : 0);
    expect(navigate.mock.calls).toEqual(user === TODAY ? [] : [['/chat', {replace: true}]]);
    expect(told).toEqual(user === TODAY ? [] : [reason]);
  });
});
