import {SearchField} from '../parts/SearchField';

export function TeamMemberSearchBar(props: {value: string; onChangeText: (text: string) => void}) {
  return <SearchField {...props} placeholder="搜索成员姓名" />;
}
