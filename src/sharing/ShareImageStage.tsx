import {useContext, useEffect, useRef} from 'react';
import type {HostInstance} from 'react-native';
import {useStore} from 'zustand';
import type {ShareImageFlow} from '@/state/sharing/shareImageFlow';
import {MessageShareImageCaptureLayer} from './MessageShareImageCaptureLayer';
import {ShareImagePreviewModal} from './ShareImagePreviewModal';
import {ShareImageFlowContext} from './SharingProvider';

/** What a share picture needs on the screen: the messages beside it, and the preview over it. */
export function ShareImageStage() {
  const flow = useContext(ShareImageFlowContext);
  return flow && <Stage flow={flow} />;
}

function Stage({flow}: {flow: ShareImageFlow}) {
  const {messages, uri, isSaving} = useStore(flow.image);
  const host = useRef<HostInstance>(null);

  useEffect(() => {
    if (messages) void flow.capture(host);
  }, [flow, messages]);
  useEffect(() => flow.close, [flow]);

  return (
    <>
      <MessageShareImageCaptureLayer messages={uri === null ? messages : null} hostRef={host} />
      <ShareImagePreviewModal
        visible={uri !== null}
        imageUri={uri}
        messages={messages ?? []}
        saving={isSaving}
        onClose={flow.close}
        onSave={flow.save}
      />
    </>
  );
}
