import {useState, type PropsWithChildren} from 'react';
import {Image, StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '../ColorThemeProvider';

interface AvatarProps {
  size: number;
  letter: string;
  letterSize?: number;
  isBold?: boolean;
  /** Behind the letter. */
  color?: string;
  /** The address of a picture, which takes the letter's place. */
  picture?: string | null;
}

/** Somebody's disc, which stands beside the name. Its children lie over it, such as a badge. */
export function Avatar({
  size,
  letter,
  letterSize = Math.max(12, Math.round(size * 0.4)),
  isBold = false,
  color,
  picture,
  children,
}: PropsWithChildren<AvatarProps>) {
  const {Colors} = useThemeContext();
  const [brokenPicture, setBrokenPicture] = useState<string>();
  const disc = {width: size, height: size, borderRadius: size / 2};
  if (picture && picture !== brokenPicture) {
    return (
      <Image
        source={{uri: picture}}
        accessible={false}
        style={disc}
        onError={() => setBrokenPicture(picture)}
      />
    );
  }

  return (
    <View style={[styles.disc, disc, {backgroundColor: color ?? Colors.ALI_1}]}>
      {letter !== '' && (
        <Text
          aria-hidden
          style={{fontSize: letterSize, fontWeight: isBold ? '700' : '600', color: Colors.BG_1}}
        >
          {letter}
        </Text>
      )}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({disc: {flexShrink: 0, alignItems: 'center', justifyContent: 'center'}});
