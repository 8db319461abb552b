const LEFT_VERSION = 'left-version';

/** The script that the page starts with is named after its content. */
const ownVersion = () =>
  [...document.querySelectorAll<HTMLScriptElement>('script[defer][src]')]
    .map(({src}) => new URL(src).pathname)
    .join(' ');

export async function loadNewVersion(): Promise<boolean> {
  const version = ownVersion();
  try {
    const answer = await fetch('/', {cache: 'no-store'});
    const page = await answer.text();
    const isOutdated = answer.ok && version.split(' ').some(path => !page.includes(path));
    // Only once for each version: a server that still gives out the old page would have it loaded for ever.
    if (!isOutdated || sessionStorage.getItem(LEFT_VERSION) === version) return false;
    sessionStorage.setItem(LEFT_VERSION, version);
  } catch {
    return false;
  }
  window.location.reload();
  return true;
}
