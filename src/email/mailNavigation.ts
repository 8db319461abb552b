/** What the mail screens ask of their host: the phone's stack, or the page of a narrow browser. */
export interface MailScreenProps {
  navigation?: {navigate(route: 'EmailDetail' | 'EmailManagement'): void; goBack(): void};
}
