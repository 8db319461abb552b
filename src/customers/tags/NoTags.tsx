import {useCustomerContext} from '@/state/customers/CustomerProvider';
import {EmptyState} from '@/ui/states/EmptyState';

/** Stands in the place of tags. */
export function NoTags() {
  const phase = useCustomerContext(customers => customers.tagsPhase);
  const refreshTags = useCustomerContext(customers => customers.refreshTags);
  return <EmptyState phase={phase} text="暂无标签" onRetry={refreshTags} />;
}
