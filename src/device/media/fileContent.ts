import {File} from 'expo-file-system';

/** The content of a picked or stored file, ready to be sent. */
export function readFileContent(uri: string): Promise<BodyInit> {
  return new File(uri).bytes();
}

/** The same content in Base64. */
export function readFileAsBase64(uri: string): Promise<string> {
  return new File(uri).base64();
}
