import {useEffect, useState} from 'react';
import {Image} from 'react-native';

interface ImageSize {
  width: number;
  height: number;
}

/** The pixel size of a local image file; undefined until it is known and when it cannot be read. */
export function useImageSize(uri: string | null): ImageSize | undefined {
  const [known, setKnown] = useState<ImageSize & {uri: string}>();

  useEffect(() => {
    if (!uri) return;
    let isWanted = true;
    Image.getSize(
      uri,
      (width, height) => {
        if (isWanted && width > 0 && height > 0) setKnown({uri, width, height});
      },
      // The placeholder stays; the picture can be saved all the same.
      () => undefined,
    );
    return () => {
      isWanted = false;
    };
  }, [uri]);

  return known?.uri === uri ? known : undefined;
}
