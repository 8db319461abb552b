import {useEffect, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {ROUTES} from '@/core/constants';
import {showToast} from '@/core/toast';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {useAccess} from '@/state/workspace/useAccess';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {EmptyState} from '@/ui/states/EmptyState';
import {LoadingComponent} from '@/ui/states/LoadingComponent';
import {OrganizationModule} from './ops/OrganizationModule';
import {PointsModule} from './ops/PointsModule';
import {ResultPanel} from './ops/ResultPanel';
import {ModuleTabBar, type OpsModule} from './ops/tabs';
import {useOps} from './ops/useOps';
import {Line} from './parts/Line';
import {PageFrame} from './parts/PageFrame';

/**
 * Where the service's own staff create and end organisations, and give points. Decides only what is shown: the backend
 * checks every operation itself.
 */
export function OpsPage() {
  const openPath = useSimpleNavigation(router => router.navigate);
  const {isAllowed, isDenied, phase, readAgain} = useAccess(
    ({operatorRights: rights}) => Boolean(rights?.is_platform_admin && rights.can_edit),
    true,
  );
  useEffect(() => {
    if (!isDenied) return;
    showToast('无平台运营权限', 'error');
    openPath(ROUTES.CHAT, {replace: true});
  }, [isDenied, openPath]);

  if (isAllowed) return <Operations />;
  if (phase === 'unread') return <LoadingComponent isModal={false} displayText="正在校验运营权限…" />;
  return <EmptyState phase={phase} text="无访问权限，正在跳转…" onRetry={readAgain} />;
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
