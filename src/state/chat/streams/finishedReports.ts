import type {RequestError} from '@/api/results';
import {createRetries} from '@/core/request/retries';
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
  const retries = createRetries();
  return (message: ChatMessage): Promise<boolean> => {
    const filesBefore = reportFilesOf(message) ?? [];
    const report = `${message.id} ${filesBefore.length}`;
    const isFinished = (record: ChatMessage | undefined) =>
      record !== undefined &&
      (record.type !== 'SYSTEM' || findBegunReport(record, filesBefore) !== undefined);
    const ask = (tell: (isFinished: boolean) => void): unknown =>
      readRecord(message).then(
        record => tell(isFinished(record)),
        ({noAnswer}: RequestError) => {
          // A line that has just come back breaks easily.
          if (noAnswer) retries.note(report, true, () => ask(tell));
          else tell(false);
        },
      );
    const answer = answers.get(report) ?? new Promise<boolean>(ask);
    answers.set(report, answer);
    return answer;
  };
}
