import {buildApp} from '../scripts/buildApp.ts';

export default async function buildOnce() {
  await Promise.all([buildApp('phone', {quiet: true}), buildApp('web', {quiet: true})]);
}
