import {createRef, useEffect, useState} from 'react';
import type {CallOptions, HostPlatform} from '../calls/deliver';
import {onOneTalkEvent} from '../eventHub';
import {registerOneTalkAPI, unregisterOneTalkAPI} from '../registry';
import {createHost, type OneTalkAPI} from './createHost';

type OptionsOf<Platform> = Extract<CallOptions, {platform: Platform}>;

export type HostOf<Platform extends HostPlatform> = OneTalkAPI<OptionsOf<Platform>>;

/** The state of one host. While its component is shown, this is the page that the whole app talks to. */
export function useOneTalkScraper<Platform extends HostPlatform = 'app'>({
  platform,
}: {platform?: Platform} = {}): HostOf<Platform> {
  const [host] = useState(() =>
    createHost({platform: platform ?? 'app', webviewRef: createRef()} as OptionsOf<Platform>),
  );

  useEffect(() => {
    const stopListening = () => host.setListening(false);
    const stops = [
      onOneTalkEvent('OneTalkLogout', stopListening),
      onOneTalkEvent('OvraLogout', stopListening),
      stopListening,
      unregisterOneTalkAPI,
    ];
    host.setListening(true);
    registerOneTalkAPI(() => host);
    return () => stops.forEach(stop => stop());
  }, [host]);

  return host;
}
