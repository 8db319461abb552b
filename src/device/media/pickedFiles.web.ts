import {readFileContent} from './fileContent.web';

const STORE = 'files';

// Safari's private windows store bytes, and no files.
type Stored = {bytes: ArrayBuffer; type: string};

/** The address of a picked file ends with its page, and local storage is too small for the bytes. */
export async function keepPickedFile(key: string, uri: string): Promise<string | undefined> {
  const picked = await readStored(uri).catch(() => undefined);
  if (picked) {
    await inStore(files => files.put(picked, key));
    return uri;
  }
  const kept = await inStore(files => files.get(key) as IDBRequest<Stored | undefined>);
  return kept && URL.createObjectURL(new Blob([kept.bytes], {type: kept.type}));
}

async function readStored(uri: string): Promise<Stored> {
  const file = await readFileContent(uri);
  return {bytes: await file.arrayBuffer(), type: file.type};
}

export async function forgetPickedFiles(key?: string): Promise<void> {
  await inStore(files => (key === undefined ? files.clear() : files.delete(key)));
}

/** Private windows and full disks refuse. The files then last as long as their page. */
async function inStore<Result>(ask: (files: IDBObjectStore) => IDBRequest<Result>) {
  try {
    const database = await openDatabase();
    try {
      return await new Promise<Result>((resolve, reject) => {
        const transaction = database.transaction(STORE, 'readwrite');
        const request = ask(transaction.objectStore(STORE));
        transaction.addEventListener('complete', () => resolve(request.result));
        transaction.addEventListener('abort', () => reject(transaction.error));
      });
    } finally {
      database.close();
    }
  } catch (failure) {
    console.log('[PickedFiles] The browser keeps none:', failure);
    return undefined;
  }
}

function openDatabase(): Promise<IDBDatabase> {
  return new Promise((resolve, reject) => {
    const request = indexedDB.open('quenmark.picked');
    request.addEventListener('upgradeneeded', () => request.result.createObjectStore(STORE));
    request.addEventListener('success', () => resolve(request.result));
    request.addEventListener('error', () => reject(request.error));
  });
}
