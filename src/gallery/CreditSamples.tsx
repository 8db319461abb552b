import {useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {CreditiNotificationCard, REWARDS} from '@/credits/CreditiNotificationCard';
import {DiscountLabel} from '@/around/DiscountLabel';
import {CreditPurchaseModal} from '@/around/CreditPurchaseModal';
import {showToast} from '@/core/toast';
import {NextStepButton} from '@/ui/controls/NextStepButton';
import {CreditContext} from '@/state/credits/CreditProvider';
import {createCreditStore} from '@/state/credits/creditStore';
import {Sample, Section} from './kit/Section';

const {store} = createCreditStore();
store.setState({
  creditPackageList: [100, 500, 1200, 4000].map(points => ({
    package_code: `FIXED_${points}`,
    package_points: points,
    package_price: points / 10 - 0.1,
  })),
});

export function CreditSamples() {
  const [isBuying, setIsBuying] = useState(false);
  return (
    <Section title="小鱼干">
      <Sample name="CreditPurchaseModal">
        <NextStepButton text="小鱼干购买" onPress={() => setIsBuying(true)} />
        <CreditContext.Provider value={store}>
          <CreditPurchaseModal isOpen={isBuying} onClose={() => setIsBuying(false)} />
        </CreditContext.Provider>
      </Sample>
      <Sample name="DiscountLabel">
        <View style={styles.labelRoom}>
          <DiscountLabel />
        </View>
      </Sample>
      <Sample name="CreditiNotificationCard" isWide>
        {[...REWARDS].map(([type, reward]) => (
          <CreditiNotificationCard key={type} {...reward} onClose={() => showToast(reward.postText)} />
        ))}
      </Sample>
    </Section>
  );
}

const styles = StyleSheet.create({labelRoom: {width: 120, height: 40}});
