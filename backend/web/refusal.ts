/** Ends a call with this status and body. The text of `error` is shown to the user as it stands. */
export class Refusal extends Error {
  readonly status: number;
  readonly body: object;

  constructor(status: number, body: object) {
    super(`Refused with ${status}`);
    this.status = status;
    this.body = body;
  }
}

export function refuse(status: number, error: string): never {
  throw new Refusal(status, {error});
}
