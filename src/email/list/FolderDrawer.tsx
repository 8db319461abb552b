import {decodeImapUtf7} from '@/core/text';
import {DrawerChoice, TopDrawer} from './TopDrawer';
import {useFolderChoice} from './useFolderChoice';

/** All folders, for a mailbox that has more than the strip can show. */
export function FolderDrawer({isOpen, onClose}: {isOpen: boolean; onClose: () => void}) {
  const {folders, chosenName, choose} = useFolderChoice();
  return (
    <TopDrawer isOpen={isOpen} maxHeight="70%" onClose={onClose}>
      {folders.map(folder => (
        <DrawerChoice
          key={folder.name}
          text={decodeImapUtf7(folder.name)}
          isChosen={folder.name === chosenName}
          onPress={() => {
            onClose();
            choose(folder);
          }}
        />
      ))}
    </TopDrawer>
  );
}
