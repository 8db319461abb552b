import {getOrganization} from '@/api/organization';
import {getUserInfo} from '@/core/request/apiCall';
import {useAuthContext} from '@/core/session/AuthProvider';
import {useAnswer} from '@/core/useAnswer';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {Line} from '../parts/Line';
import {positiveNumber} from '../parts/positiveNumber';
import {useKeyword} from '../parts/useKeyword';

type Kind = 'user' | 'organization';

/** Nothing where that can't be said now; an empty text for an id that nobody has. */
async function nameOf(kind: Kind, id: string, token: string): Promise<string | undefined> {
  if (kind === 'user') {
    const {data, noAnswer} = await getUserInfo(id, token);
    const contact = data?.phone || data?.email;
    if (!data) return noAnswer ? undefined : '';
    return data.nickname + (contact ? `（${contact}）` : '');
  }
  const {data, isMissing} = await getOrganization(positiveNumber(id) ?? 0);
  if (!data) return isMissing ? '' : undefined;
  return data.name ? `「${data.name}」` : `ID ${data.id}，服务器未提供名称`;
}

const TEXTS = {
  user: {found: '该用户：', missing: '没有这个用户，请核对 ID'},
  organization: {found: '该组织：', missing: '没有这个组织，请核对 ID'},
};

/** Names whom an operation reaches. An id is easily mistyped, and nothing takes the points or the end back. */
export function Reached({kind, id}: {kind: Kind; id: string}) {
  const {Colors} = useThemeContext();
  const token = useAuthContext(auth => auth.authData?.accessToken) ?? '';
  const wanted = useKeyword(id);
  const {data: name} = useAnswer(wanted, wanted !== '' && (() => nameOf(kind, wanted, token)));
  if (name === undefined) return null;
  return (
    <Line role="status" size={13} color={name ? Colors.BRAND_1 : Colors.RED}>
      {name ? TEXTS[kind].found + name : TEXTS[kind].missing}
    </Line>
  );
}
