import {useEffect, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {getPlatformAdminStatus} from '@/api/operations';
import {ROUTES} from '@/core/constants';
import {takeAnswer} from '@/core/takeAnswer';
import {showToast} from '@/core/toast';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {EmptyNote} from '@/ui/states/EmptyNote';
import {LoadingComponent} from '@/ui/states/LoadingComponent';
import {OrganizationModule} from './ops/OrganizationModule';
import {PointsModule} from './ops/PointsModule';
import {ResultPanel} from './ops/ResultPanel';
import {ModuleTabBar, type OpsModule} from './ops/tabs';
import {useOps} from './ops/useOps';
import {Line} from './parts/Line';
import {PageFrame} from './parts/PageFrame';

/** Where the service's own staff create and end organisations, and give points. */
export function OpsPage() {
  const access = useAccess();
  if (access === 'loading') return <LoadingComponent isModal={false} displayText="正在校验运营权限…" />;
  return access === 'allowed' ? <Operations /> : <EmptyNote text="无访问权限，正在跳转…" />;
}

/** Decides only what is shown: the backend checks every operation itself. */
function useAccess() {
  const openPath = useSimpleNavigation(router => router.navigate);
  const [access, setAccess] = useState<'loading' | 'allowed' | 'denied'>('loading');
  useEffect(() => {
    return takeAnswer(getPlatformAdminStatus(), status => {
      if (status?.is_platform_admin && status.can_edit) return setAccess('allowed');
      setAccess('denied');
      showToast('无平台运营权限', 'error');
      openPath(ROUTES.CHAT, {replace: true});
    });
  }, [openPath]);
  return access;
}

function Operations() {
  const ops = useOps();
  const [module, setModule] = useState<OpsModule>('organization');
  return (
    <PageFrame maxWidth={720}>
      <View style={styles.blocks}>
        <View>
          <Line role="heading" size={26} isBold>
            运营中心
          </Line>
          <Line isMuted>平台管理员专用：创建/注销组织、向个人或企业账户赠送积分</Line>
        </View>
        <ModuleTabBar active={module} onChange={setModule} />
        {ops.result && <ResultPanel {...ops.result} onDismiss={ops.dismissResult} />}
        {module === 'organization' ? <OrganizationModule ops={ops} /> : <PointsModule ops={ops} />}
      </View>
    </PageFrame>
  );
}

const styles = StyleSheet.create({blocks: {gap: 20, paddingVertical: 12}});
