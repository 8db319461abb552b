import type {DialogButton} from './dialog';
import {offerStep} from './input/steps.web';
import {addStyleRules} from './views/addStyleRules.web';

const CONFIRM: DialogButton = {text: '确定'};

// The toolkit's own alert does nothing in a browser. The browser's modal dialog stands above every layer of
// the page, keeps the keyboard inside and gives the focus back.
export function showDialog(title: string, message?: string, buttons: DialogButton[] = [CONFIRM]): void {
  const dialog = document.createElement('dialog');
  dialog.className = 'system-dialog';
  dialog.setAttribute('role', 'alertdialog');
  dialog.setAttribute('aria-label', title || message || '');

  if (title) dialog.append(paragraph('h2', title));
  if (message) {
    const text = paragraph('p', message);
    // A list is read from its left edge.
    if (message.includes('\n')) text.className = 'lines';
    text.id = `system-dialog-${++dialogCount}`;
    dialog.setAttribute('aria-describedby', text.id);
    dialog.append(text);
  }

  const row = document.createElement('div');
  row.className = buttons.length > 2 ? 'column' : 'row';
  for (const {text, style = 'default', onPress} of buttons.length ? buttons : [CONFIRM]) {
    const button = document.createElement('button');
    button.type = 'button';
    button.className = style;
    button.textContent = text;
    button.addEventListener('click', () => {
      dialog.close();
      onPress?.();
    });
    row.append(button);
  }
  dialog.append(row);

  // A press on the backdrop arrives as one on the dialog itself, but outside its box.
  dialog.addEventListener('click', event => {
    if (event.target === dialog && isOutside(dialog, event)) dialog.close();
  });
  const withdrawStep = offerStep(() => dialog.close());
  dialog.addEventListener('close', () => {
    withdrawStep();
    dialog.remove();
  });
  document.body.append(dialog);
  dialog.showModal();
}

let dialogCount = 0;

function paragraph(tag: 'h2' | 'p', text: string) {
  const element = document.createElement(tag);
  element.textContent = text;
  return element;
}

function isOutside(dialog: HTMLElement, {clientX, clientY}: MouseEvent) {
  const box = dialog.getBoundingClientRect();
  return clientX < box.left || clientX > box.right || clientY < box.top || clientY > box.bottom;
}

addStyleRules(`
.system-dialog {
  box-sizing: border-box; width: min(320px, calc(100vw - 48px)); max-height: calc(100vh - 48px);
  margin: auto; padding: 24px 20px 16px; border: 0; border-radius: 16px; overflow: auto;
  background: #fff; color: #2d3644; box-shadow: 0 12px 40px rgba(15, 17, 21, 0.2);
  font-size: 15px; line-height: 1.5; text-align: center; animation: system-dialog-in 0.16s ease-out;
}
.system-dialog::backdrop { background: rgba(15, 17, 21, 0.4); animation: system-dialog-dim 0.16s ease-out; }
.system-dialog h2 { margin: 0; font-size: 17px; font-weight: 600; }
.system-dialog p { margin: 8px 0 0; color: #5b6472; white-space: pre-wrap; overflow-wrap: anywhere; }
.system-dialog .lines { text-align: start; }
.system-dialog div { display: flex; gap: 12px; margin-top: 20px; }
.system-dialog div.column { flex-direction: column; gap: 8px; }
.system-dialog button {
  flex: 1; min-height: 44px; padding: 8px 12px; border: 0; border-radius: 22px; cursor: pointer;
  background: #40d2bf; color: #fff; font: inherit; font-weight: 500;
  -webkit-tap-highlight-color: transparent; touch-action: manipulation;
}
.system-dialog button.cancel { background: #eff2f5; color: #2d3644; }
.system-dialog button.destructive { background: #df6363; }
.system-dialog button:hover { filter: brightness(0.97); }
.system-dialog button:active { filter: brightness(0.9); }
.system-dialog button:focus-visible { outline: 2px solid #2d3644; outline-offset: 2px; }
@keyframes system-dialog-in { from { opacity: 0; transform: scale(0.96); } }
@keyframes system-dialog-dim { from { opacity: 0; } }
@media (prefers-reduced-motion: reduce) { .system-dialog, .system-dialog::backdrop { animation: none; } }`);
