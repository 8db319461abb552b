import {Mail} from 'lucide-react-native';
import type {PropsWithChildren} from 'react';
import {StyleSheet, View} from 'react-native';
import {getAvatarBackgroundColor} from '@/state/workspace/avatar';
import {InquirerAvatar} from '@/ui/pictures/InquirerAvatar';

interface MailAvatarProps extends PropsWithChildren {
  name: string;
  size: number;
  color?: string;
  /** False: an envelope stands for the letter. */
  hasLetter?: boolean;
}

export function MailAvatar({name, size, color, hasLetter = name !== '', children}: MailAvatarProps) {
  return (
    <InquirerAvatar
      name={hasLetter ? name : ''}
      fallback=""
      size={size}
      color={color || getAvatarBackgroundColor(name)}
    >
      {!hasLetter && (
        <View style={styles.icon}>
          <Mail size={size / 2} color="#ffffff" />
        </View>
      )}
      {children}
    </InquirerAvatar>
  );
}

const styles = StyleSheet.create({
  icon: {...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center'},
});
