/** The shell's tag that shows an outside page in a process of its own. */
export interface ShellWebView extends HTMLElement {
  isLoading?(): boolean;
  isCrashed?(): boolean;
  /** Hands a text to the page's listeners of that channel. */
  send(channel: string, text: string): void | Promise<void>;
  loadURL?(address: string): void | Promise<void>;
  /** Ends when the script has run. */
  executeJavaScript(script: string): Promise<unknown>;
}
