import {AccessibilityInfo} from 'react-native';

let isWanted = false;
const take = (isReduced: boolean) => void (isWanted = isReduced);
void AccessibilityInfo.isReduceMotionEnabled().then(take);
AccessibilityInfo.addEventListener('reduceMotionChanged', take);

/** Whether the user has asked the system to move less. What slides or springs then stands in its place at once. */
export const wantsLessMotion = () => isWanted;
