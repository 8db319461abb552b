interface Navigator {
  navigate(route: string): void;
  push(route: string): void;
  goBack(): void;
  canGoBack(): boolean;
}

const ROUTES = {LOGIN: '/login', CHAT: '/chat', PROFILE: '/profile', REPORT: '/report'} as const;

let navigator: Navigator | undefined;

export function setGlobalNavigationRef(next?: Navigator | null): void {
  navigator = next ?? undefined;
}

const navigation = {
  navigate(route: string) {
    if (navigator) navigator.navigate(route);
    else console.log('Navigate to:', route);
  },
  push(route: string) {
    if (navigator) navigator.push(route);
    else console.log('Push to:', route);
  },
  goBack() {
    if (navigator) navigator.goBack();
    else console.log('Go back');
  },
  canGoBack: () => navigator?.canGoBack() ?? true,
  ROUTES,
} as const;

/** Moves through the navigator that was set; without one it only logs. */
export const useNavigation = () => navigation;
