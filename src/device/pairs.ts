/**
 * Checked by the compiler, never loaded: the browser's half of each pair offers what the phone's half does.
 */
type Pair<Phone, _Web extends Phone> = Phone;

export type Pairs = [
  Pair<typeof import('./captureView'), typeof import('./captureView.web')>,
  Pair<typeof import('./carrierLogin'), typeof import('./carrierLogin.web')>,
  Pair<typeof import('./clipboard'), typeof import('./clipboard.web')>,
  Pair<typeof import('./deviceInfo'), typeof import('./deviceInfo.web')>,
  Pair<typeof import('./dialog'), typeof import('./dialog.web')>,
  Pair<typeof import('./repairs/dialogFocus'), typeof import('./repairs/dialogFocus.web')>,
  Pair<typeof import('./EmbeddedPage'), typeof import('./EmbeddedPage.web')>,
  Pair<typeof import('./fileContent'), typeof import('./fileContent.web')>,
  Pair<typeof import('./files'), typeof import('./files.web')>,
  Pair<typeof import('./repairs/fontScaling'), typeof import('./repairs/fontScaling.web')>,
  Pair<typeof import('./repairs/keepFocus'), typeof import('./repairs/keepFocus.web')>,
  Pair<typeof import('./Moving'), typeof import('./Moving.web')>,
  Pair<typeof import('./notifications'), typeof import('./notifications.web')>,
  Pair<typeof import('./otherTabs'), typeof import('./otherTabs.web')>,
  Pair<typeof import('./pageCookies'), typeof import('./pageCookies.web')>,
  Pair<typeof import('./permissions'), typeof import('./permissions.web')>,
  Pair<typeof import('./photoLibrary'), typeof import('./photoLibrary.web')>,
  Pair<typeof import('./Picture'), typeof import('./Picture.web')>,
  Pair<typeof import('./pickImage'), typeof import('./pickImage.web')>,
  Pair<typeof import('./repairs/pressableRole'), typeof import('./repairs/pressableRole.web')>,
  Pair<typeof import('./repairs/quickLayoutEvents'), typeof import('./repairs/quickLayoutEvents.web')>,
  Pair<typeof import('./readingPlace'), typeof import('./readingPlace.web')>,
  Pair<typeof import('./repairs/restOutOfSight'), typeof import('./repairs/restOutOfSight.web')>,
  Pair<typeof import('./secureItems'), typeof import('./secureItems.web')>,
  Pair<typeof import('./repairs/spaceKey'), typeof import('./repairs/spaceKey.web')>,
  Pair<typeof import('./repairs/stackBox'), typeof import('./repairs/stackBox.web')>,
  Pair<typeof import('./repairs/strayPresses'), typeof import('./repairs/strayPresses.web')>,
  Pair<typeof import('./system'), typeof import('./system.web')>,
  Pair<typeof import('./systemBack'), typeof import('./systemBack.web')>,
];
