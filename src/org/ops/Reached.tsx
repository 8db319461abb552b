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
    const {data, status} = await getUserInfo(id, token);
    // Another refusal is about the right to look, and not about the user.
    if (!data) return status === 404 || status === 400 ? '' : undefined;
    const contact = data.phone || data.email;
    return (data.nickname || '未填写昵称') + (contact ? `（${contact}）` : '');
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
  // Never the former name beside another id.
  if (name === undefined || wanted !== id.trim()) return null;
  return (
    <Line role="status" size={13} color={name ? Colors.BRAND_1 : Colors.RED}>
      {name ? TEXTS[kind].found + name : TEXTS[kind].missing}
    </Line>
  );
}
