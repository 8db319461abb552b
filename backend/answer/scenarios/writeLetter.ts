import {findProduct} from '../../market/products.ts';
import {charge, nameChat, say, send, signatureOf, USES, work} from '../parts.ts';
import type {AnswerSteps, Turn} from '../turn.ts';
import {namedCompany} from './backgroundCheck.ts';

const capital = (text: string) => text.replace(/^./, letter => letter.toUpperCase());
const quoted = (text: string) => text.replace(/^/gm, '> ');

/** A letter to a buyer; in a chat with an inquirer it can go straight into his conversation. */
export function* writeLetter(turn: Turn): AnswerSteps {
  const {chat, question} = turn;
  const product = findProduct(question);
  const company = namedCompany(turn);
  const isReply = /回复|询盘/.test(question) || chat.inquirer_id !== undefined;
  const reader = chat.inquirer_name || company?.key_contact[0]?.name || 'Sir or Madam';
  yield* work(turn, '理解收件人与目的');
  yield* nameChat(turn, `${product.name}${isReply ? '询盘回复' : '开发信'}`);
  yield* work(turn, '起草英文邮件', '控制在 120 词以内');

  const opening = isReply
    ? `Thank you for your inquiry about our ${product.english}s. We can supply the sizes you asked for, made to ${product.standard}.`
    : `I came across ${company?.display_name ?? 'your company'} while looking for partners who supply ${product.english}s to industrial projects.`;
  const letter = `Dear ${reader},

${opening}

Common sizes are in stock, special materials take 25 to 35 days. Every batch ships with EN 10204 3.1 certificates and pressure test reports.

Could you tell me the sizes, pressure class and quantity for your next order? I will send prices within one working day.

Best regards,
${signatureOf(turn)}`;
  const subject = `**Subject:** ${capital(product.english)}s to ${product.standard}, ready in 25 days`;
  const explained = `这一版可以直接发送，语气专业，只提一个请求：

${quoted(`${subject}\n\n${letter}`)}

**中文大意**：${isReply ? '感谢询价，说明可供规格' : '说明为何联系对方'}，给出交期和证书，请对方提供尺寸、压力等级和数量。

发送前请核对交期，旺季建议改成 30 天。`;

  // The app hands the whole answer to the buyer's conversation, so it holds no word meant for the seller.
  const goesToBuyer = isReply && chat.inquirer_id !== undefined;
  yield* say(turn, goesToBuyer ? letter : explained);
  if (isReply) yield* send({type: goesToBuyer ? 'inquirer_reply' : 'bind'});
  yield* charge(turn, USES.chat, {title: '邮件撰写', points: -5});
}
