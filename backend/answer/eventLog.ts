import type {AnswerEvent} from './script.ts';

/** An open answer stream of one client. */
export interface Connection {
  write(text: string): void;
  /** The stream ends in good order. */
  end(): void;
  /** The line is cut. */
  cut(): void;
}

interface LoggedEvent {
  id: number;
  text: string;
}

const KEPT_EVENTS = 5000;

/** The events of one chat over all its answers, and who listens to them. */
export class EventLog {
  #events: LoggedEvent[] = [];
  // Ids grow also over a restart of the backend: a client may still hold one from before.
  #lastId = Date.now();
  #listeners = new Set<Connection>();

  publish(event: AnswerEvent): void {
    const text = this.#note(event);
    for (const listener of this.#listeners) listener.write(text);
  }

  /** Characters outside the log. */
  writeRaw(text: string): void {
    for (const listener of this.#listeners) listener.write(text);
  }

  /** Cuts every line, after the first characters of `event` if there is one. */
  cutConnections(event?: AnswerEvent, characters?: number): void {
    const text = event ? this.#note(event) : '';
    for (const listener of this.#listeners) {
      if (text) listener.write(text.slice(0, characters ?? Math.floor(text.length / 2)));
      listener.cut();
    }
    this.#listeners.clear();
  }

  /** Ends every stream; the last event must have been `close`. */
  endConnections(): void {
    for (const listener of this.#listeners) listener.end();
    this.#listeners.clear();
  }

  follow(connection: Connection): void {
    this.#listeners.add(connection);
  }

  leave(connection: Connection): void {
    this.#listeners.delete(connection);
  }

  /** The events behind this one; undefined when the log does not reach back to it. */
  eventsAfter(id: number): string | undefined {
    const oldest = this.#events[0]?.id ?? this.#lastId + 1;
    if (!(id >= oldest - 1 && id <= this.#lastId)) return undefined;
    return this.#events
      .filter(event => event.id > id)
      .map(event => event.text)
      .join('');
  }

  /** An event for one client alone. Its id is the newest one, so the client goes on from there. */
  describe(event: AnswerEvent): string {
    return format(this.#lastId, event);
  }

  #note(event: AnswerEvent): string {
    this.#lastId += 1;
    const text = format(this.#lastId, event);
    this.#events.push({id: this.#lastId, text});
    if (this.#events.length > 2 * KEPT_EVENTS) this.#events = this.#events.slice(-KEPT_EVENTS);
    return text;
  }
}

function format(id: number, event: AnswerEvent): string {
  return `id: ${id}\ndata: ${JSON.stringify(event)}\n\n`;
}
