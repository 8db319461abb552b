const DARK_RED = '#c62828';

export const DEFAULT_STYLES = {
  container: {flex: 1},
  webview: {width: '100%', height: '100%', borderWidth: 0},
  errorContainer: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    padding: 24,
    backgroundColor: '#ffebee',
  },
  errorTitle: {fontSize: 18, fontWeight: 'bold', color: DARK_RED},
  errorText: {textAlign: 'center', color: DARK_RED},
} as const;
