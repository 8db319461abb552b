import {File} from 'expo-file-system';

/** The content of a picked or stored file, ready to be sent. */
export function readFileContent(uri: string): Promise<BodyInit> {
  return new File(uri).bytes();
}
