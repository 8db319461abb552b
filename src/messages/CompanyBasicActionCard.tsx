import {memo} from 'react';
import {FINISHED_CARD_STATUS} from '@/state/chat/actions/messageActions';
import type {CompanyBasicSummary} from '@/state/chat/types';
import {Sparkle} from '@/ui/icons';
import {CardFrame} from './cards/CardFrame';
import {CardTitle} from './cards/CardTitle';
import {completionLabel} from './cards/completionLabel';

export interface CompanyBasicActionCardProps {
  companyBasic: CompanyBasicSummary;
  onPress: ((companyBasic: CompanyBasicSummary) => void) | undefined;
  /** Replaces the card's own colour and takes the arrow of wide screens away. */
  backgroundColor?: string | null;
}

/** The assistant's analysis of one company. */
export const CompanyBasicActionCard = memo(function CompanyBasicActionCard({
  companyBasic,
  onPress,
  backgroundColor,
}: CompanyBasicActionCardProps) {
  const name = (companyBasic.display_name || companyBasic.title || '').trim() || 'AI 分析';
  const title = `${name}的AI分析`;
  return (
    <CardFrame
      label={title}
      status={companyBasic.status?.trim() || FINISHED_CARD_STATUS}
      facts={[completionLabel(companyBasic)]}
      backgroundColor={backgroundColor}
      onPress={onPress && (() => onPress(companyBasic))}
    >
      <CardTitle icon={Sparkle} title={title} />
    </CardFrame>
  );
});
