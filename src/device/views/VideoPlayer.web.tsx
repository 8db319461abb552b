import type {CSSProperties} from 'react';

const FILL: CSSProperties = {position: 'absolute', width: '100%', height: '100%', objectFit: 'cover'};

/** Fills its parent with a video and the browser's own controls. */
export function NativeVideoPlayer({address, label}: {address: string; label: string}) {
  return <video src={address} controls playsInline preload="metadata" aria-label={label} style={FILL} />;
}
