import type {ExportPointsDetailsQuery} from '@/api/organization';
import {ContractLink} from '@/credits/ContractLink';
import {useOpenChatById} from '@/state/destinations/useOpenChatById';
import {useOrgContext} from '@/state/org/OrgProvider';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {Download} from '@/ui/icons';
import {saveFileFromArrayBuffer} from '@/ui/saveFileCrossPlatform';
import {useOneAtATime} from '@/ui/useOneAtATime';
import {Button} from './parts/buttons';
import {PageFrame, TitleBar} from './parts/PageFrame';
import {TeamPage} from './parts/TeamPage';
import {useTellRefusal} from './parts/useTellRefusal';
import {OrgPointsDetailTable} from './points/OrgPointsDetailTable';
import {OrgPointsDetailToolbar} from './points/OrgPointsDetailToolbar';
import {OrgPointsSummary} from './points/OrgPointsSummary';
import {POINTS_DETAIL_TABLE_MAX_WIDTH} from './points/pointsDetail';
import {useLedger} from './points/useLedger';

/** The points that an organisation shares: how many are left, how they went, and every movement. */
export function OrgPointsDetailPage() {
  return <TeamPage>{orgId => <Points key={orgId} orgId={orgId} />}</TeamPage>;
}

function Points({orgId}: {orgId: number}) {
  const colorOf = useNavigationContext(workspace => workspace.getAvatarBackgroundColor);
  const {filters, selection, table, toolbar} = useLedger(orgId);
  const {isExporting, exportLedger} = useExport(orgId, filters);
  const viewChat = useOpenChatById();

  return (
    <PageFrame
      maxWidth={POINTS_DETAIL_TABLE_MAX_WIDTH}
      titleBar={<OrgPointsDetailHeader exporting={isExporting} onExportPress={exportLedger} />}
    >
      <OrgPointsSummary orgId={orgId} />
      <OrgPointsDetailToolbar {...toolbar} />
      {/* Another selection is read from its top. */}
      <OrgPointsDetailTable
        key={selection}
        {...table}
        getAvatarBackgroundColor={colorOf}
        onViewChatPress={viewChat}
      />
    </PageFrame>
  );
}

function OrgPointsDetailHeader({
  exporting,
  onExportPress,
}: {
  exporting: boolean;
  onExportPress: () => unknown;
}) {
  const {Colors} = useThemeContext();
  return (
    <TitleBar title="积分详情">
      <ContractLink />
      <Button
        text={exporting ? '导出中...' : '导出明细'}
        icon={<Download size={16} color={Colors.TEXT_1} />}
        disabled={exporting}
        onPress={onExportPress}
      />
    </TitleBar>
  );
}

function useExport(orgId: number, filters: ExportPointsDetailsQuery) {
  const tellRefusal = useTellRefusal();
  const exportDetails = useOrgContext(org => org.exportOrganizationPointsDetails);
  const [isExporting, run] = useOneAtATime();

  async function save() {
    const result = await exportDetails(orgId, filters);
    const {success, data: file} = result;
    if (!success || !file) return tellRefusal(result, '导出失败，请稍后重试');
    await saveFileFromArrayBuffer({
      filename: file.filename || `org_points_details_${orgId}.xlsx`,
      mimeType: file.contentType,
      arrayBuffer: file.data,
    });
  }
  return {isExporting, exportLedger: () => run(save)};
}
