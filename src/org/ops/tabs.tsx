import Building from 'lucide-react-native/icons/building';
import Coins from 'lucide-react-native/icons/coins';
import User from 'lucide-react-native/icons/user';
import Users from 'lucide-react-native/icons/users';
import {StyleSheet, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {Choice} from '../parts/Choice';
import type {OpsForm} from './opsRequests';

const MODULES = [
  {id: 'organization', label: '组织管理', Icon: Building},
  {id: 'points', label: '积分赠送', Icon: Coins},
] as const;

const TARGETS = [
  {id: 'personal', label: '个人账户', Icon: User},
  {id: 'enterprise', label: '企业账户', Icon: Users},
] as const;

export type OpsModule = (typeof MODULES)[number]['id'];

interface TabsProps<Id> {
  active: Id;
  onChange: (id: Id) => void;
}

export function ModuleTabBar({active, onChange}: TabsProps<OpsModule>) {
  const {Colors} = useThemeContext();
  return (
    <View role="tablist" style={[styles.strip, {backgroundColor: Colors.BG_2, borderColor: Colors.BORDER_1}]}>
      {MODULES.map(({id, label, Icon}) => (
        <Choice
          key={id}
          role="tab"
          label={label}
          isChosen={id === active}
          onPress={() => onChange(id)}
          textColor={id === active ? Colors.TEXT_1 : Colors.TEXT_3}
          icon={<Icon size={18} color={id === active ? Colors.BRAND_1 : Colors.TEXT_3} />}
          style={[styles.tab, id === active && {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_2}]}
        />
      ))}
    </View>
  );
}

export function PointsTargetTabs({active, onChange}: TabsProps<OpsForm['giftTarget']>) {
  const {Colors} = useThemeContext();
  const chosen = {backgroundColor: Colors.BRAND_10, borderColor: Colors.BRAND_1};
  const other = {backgroundColor: Colors.BG_2, borderColor: Colors.BORDER_1};
  return (
    <View role="tablist" style={styles.pair}>
      {TARGETS.map(({id, label, Icon}) => (
        <Choice
          key={id}
          role="tab"
          label={label}
          isChosen={id === active}
          onPress={() => onChange(id)}
          textColor={id === active ? Colors.BRAND_1 : Colors.TEXT_2}
          icon={<Icon size={16} color={id === active ? Colors.BRAND_1 : Colors.TEXT_3} />}
          style={[styles.tab, id === active ? chosen : other]}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  strip: {flexDirection: 'row', gap: 4, padding: 4, borderWidth: 1, borderRadius: 14},
  pair: {flexDirection: 'row', gap: 12},
  tab: {
    flex: 1,
    height: 40,
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: 'transparent',
    borderRadius: 10,
  },
});
