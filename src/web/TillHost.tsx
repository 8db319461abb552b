import {useState} from 'react';
import {useWindowDimensions, View} from 'react-native';
import {Till} from '@/credits/payment/Till';
import {BareDialog} from '@/ui/layers/BareDialog';
import {lazyComponent} from '@/ui/lazyComponent';

const Agreement = lazyComponent(async () => (await import('@/pages/WebDocumentPage')).WebDocumentPage);

/** The till, with the agreement that it asks for over it, so that reading costs no choice. */
export function TillHost() {
  const {height} = useWindowDimensions();
  const [isReading, setIsReading] = useState(false);
  const close = () => setIsReading(false);
  return (
    <>
      <Till onReadAgreement={() => setIsReading(true)} />
      <BareDialog label="付费协议" visible={isReading} onClose={close} width={840} maxWidth="100%">
        <View style={{height: height * 0.85}}>
          <Agreement documentKey="PAID_AGGREMENT" title="付费协议" onBack={close} />
        </View>
      </BareDialog>
    </>
  );
}
