import {useEffect, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {ROUTES} from '@/core/constants';
import {takeAnswer} from '@/core/questions';
import {showToast} from '@/core/toast';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {EmptyNote} from '@/ui/states/EmptyNote';
import {EmptyState} from '@/ui/states/EmptyState';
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
  const refreshRights = useNavigationContext(workspace => workspace.refreshRights);
  if (access === 'allowed') return <Operations />;
  if (access === 'failed') return <EmptyState phase="failed" text="" onRetry={refreshRights} />;
  if (access === 'denied') return <EmptyNote text="无访问权限，正在跳转…" />;
  return <LoadingComponent isModal={false} displayText="正在校验运营权限…" />;
}

/**
 * Decides only what is shown: the backend checks every operation itself. Rights that are taken away meanwhile close
 * the page; whether somebody has none is asked anew before he is sent away.
 */
function useAccess(): 'loading' | 'allowed' | 'denied' | 'failed' {
  const openPath = useSimpleNavigation(router => router.navigate);
  const phase = useNavigationContext(workspace => workspace.rightsPhase);
  const isAllowed = useNavigationContext(({operatorRights: rights}) =>
    Boolean(rights?.is_platform_admin && rights.can_edit),
  );
  const refreshRights = useNavigationContext(workspace => workspace.refreshRights);
  const [isAsked, setIsAsked] = useState(false);
  useEffect(() => takeAnswer(refreshRights(), () => setIsAsked(true)), [refreshRights]);

  const isDenied = isAsked && phase === 'read' && !isAllowed;
  useEffect(() => {
    if (!isDenied) return;
    showToast('无平台运营权限', 'error');
    openPath(ROUTES.CHAT, {replace: true});
  }, [isDenied, openPath]);

  if (isAllowed) return 'allowed';
  if (isDenied) return 'denied';
  return isAsked && phase === 'failed' ? 'failed' : 'loading';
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
      <GeneralModal {...ops.repetitionDialog} />
    </PageFrame>
  );
}

const styles = StyleSheet.create({blocks: {gap: 20, paddingVertical: 12}});
