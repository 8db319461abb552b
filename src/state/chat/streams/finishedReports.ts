import {findBegunReport, reportFilesOf} from '../reportKeys';
import type {ChatMessage} from '../types';

/**
 * Tells whether the report that a message is writing here was finished or stopped meanwhile. What was missed takes long
 * on a slow line, and a report's end comes last: so the server's own record is read, once for each report.
 */
export function createFinishedReports(
  readRecord: (message: ChatMessage) => Promise<ChatMessage | undefined>,
) {
  const answers = new Map<string, Promise<boolean>>();
  return (message: ChatMessage): Promise<boolean> => {
    const filesBefore = reportFilesOf(message) ?? [];
    const report = `${message.id} ${filesBefore.length}`;
    const isFinished = (record: ChatMessage | undefined) =>
      record !== undefined &&
      (record.type !== 'SYSTEM' || findBegunReport(record, filesBefore) !== undefined);
    const answer = answers.get(report) ?? readRecord(message).then(isFinished, () => false);
    answers.set(report, answer);
    return answer;
  };
}
