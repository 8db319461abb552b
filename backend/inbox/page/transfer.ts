import {element} from './dom.ts';
import {messageNode} from './messageNode.ts';
import {conversationIn} from './opening.ts';
import {delayOf} from './state.ts';

/** The link to what an earlier seller wrote. Its panel stays open, whichever conversation follows. */
export function transferLink(place: HTMLElement): HTMLElement {
  const link = element(
    '<a data-action-key="onemessage.sys.imtransfer.assignaction.oldseller.tobuyer">查看历史沟通记录</a>',
  );

  link.onclick = () => {
    const messages = conversationIn('chat')?.transferred ?? [];
    const panel =
      element(`<div class="icbu-im-im-history"><div class="im-history-wrapper"><div class="im-history-inner">
      <div class="loading-wrapper">加载中</div>
      <div class="common-load-more" style="overflow-y: auto; height: 300px"><div style="height: 900px"></div></div>
    </div></div></div>`);
    const scroller = panel.querySelector('.common-load-more')!;
    const fill = () => {
      panel.querySelector('.loading-wrapper')!.remove();
      scroller.replaceChildren(...messages.map(messageNode));
    };
    scroller.addEventListener('scroll', fill, {once: true});
    setTimeout(() => place.replaceChildren(panel), delayOf('panel'));
  };
  return link;
}
