/** Keeps the app's log lines out of a test's output. */
export function muteConsole(): void {
  for (const level of ['debug', 'log', 'warn', 'error'] as const) {
    jest.spyOn(console, level).mockImplementation(() => undefined);
  }
}
