import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {ContactDialog} from './ContactDialog';
import {DeleteAccountDialog} from './DeleteAccountDialog';
import {DeleteAccountSheet} from './DeleteAccountSheet';
import type {Surface} from './surface';
import type {ContactStage} from './useContactChange';
import {useOpening} from './useOpening';

/** The account's contacts, what a press on each row opens, and the dialog that is open. */
export function useSecurityDialogs(surface: Surface) {
  const user = useNavigationContext(workspace => workspace.userInfo);
  const [opening, open] = useOpening<ContactStage | 'deletion'>();
  const Deletion = surface === 'page' ? DeleteAccountSheet : DeleteAccountDialog;

  const firstStages = {
    phone: user?.phone ? 'provePhone' : 'bindPhone',
    email: user?.email ? 'unbindEmail' : 'bindEmail',
  } as const;
  let dialog = null;
  if (opening) {
    const {key, kind, ...state} = opening;
    dialog =
      kind === 'deletion' ? (
        <Deletion key={key} {...state} />
      ) : (
        <ContactDialog key={key} {...state} firstStage={kind} surface={surface} />
      );
  }

  const handleOpenBindDialog = (kind: 'phone' | 'email') => open(firstStages[kind]);
  return {
    user,
    dialog,
    // Until the record is there, nobody knows that a contact is not bound.
    contactRow: (kind: 'phone' | 'email') => ({isWaiting: !user, onPress: () => handleOpenBindDialog(kind)}),
    handleOpenDeleteDialog: () => open('deletion'),
  };
}
