/** Only a browser tells that a press is the second half of a double one. */
export function dropStrayPresses(): void {}
