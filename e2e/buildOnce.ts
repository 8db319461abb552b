import {buildApp} from '../scripts/buildApp.ts';

export default async function buildOnce() {
  await buildApp('phone', {quiet: true});
}
