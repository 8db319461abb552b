import {Image, type ImageLoadEventData} from 'expo-image';
import Download from 'lucide-react-native/icons/download';
import X from 'lucide-react-native/icons/x';
import ZoomIn from 'lucide-react-native/icons/zoom-in';
import ZoomOut from 'lucide-react-native/icons/zoom-out';
import {useEffect, useState, type ReactNode} from 'react';
import {
  ActivityIndicator,
  Dimensions,
  StyleSheet,
  Text,
  View,
  type GestureResponderEvent,
  type ViewStyle,
} from 'react-native';
import {clamp} from '@/core/clamp';
import {objectAddress} from '@/core/request/objectPath';
import {IconButton} from '@/ui/controls/IconButton';
import {savePicture} from '@/ui/pictures/savePicture';
import {LoadingComponent} from '@/ui/states/LoadingComponent';
import {ModalLayer} from '@/ui/layers/ModalLayer';
import {useOpeningKey} from '@/ui/layers/useOpeningKey';
import {palette} from '@/ui/tokens';
import {useOneAtATime} from '@/ui/useOneAtATime';
import {useInsets} from '@/ui/useInsets';

const IMAGE_LOAD_TIMEOUT_MS = 10_000;
const ZOOM_STEP = 1.2;
const SMALLEST_ZOOM = 0.5;
const LARGEST_ZOOM = 3;
const FIRST_BOX = {width: 200, height: 200};

interface Size {
  width: number;
  height: number;
}

/** Scales a picture down into the screen; a smaller one keeps its size. */
export function updateImageStyle(
  {width, height}: Size,
  {width: screenWidth, height: screenHeight}: Size,
): Size {
  const factor = Math.min(1, (screenWidth * 0.95) / width, (screenHeight * 0.9) / height);
  return {width: width * factor, height: height * factor};
}

export interface ImagePreviewModalProps {
  visible: boolean;
  /** A full address of any kind, or the path of a public object in storage, its bucket first. */
  imageUrl: string;
  /** The close button or the system's back action. */
  onClose: () => void;
  /** Shows a hint at the bottom. */
  isMobile: boolean;
}

/** One picture over the whole screen, with buttons to enlarge and to save it. Every opening starts afresh. */
export function ImagePreviewModal({visible, imageUrl, onClose, isMobile}: ImagePreviewModalProps) {
  const opening = useOpeningKey(visible);
  return (
    <ModalLayer visible={visible} animationType="fade" label="大图" onRequestClose={onClose}>
      <Preview key={`${opening} ${imageUrl}`} imageUrl={imageUrl} onClose={onClose} isMobile={isMobile} />
    </ModalLayer>
  );
}

/** Lets a finger or the mouse move what is larger than its room, up to its edges. */
function useMoving(size: Size, room: Size) {
  const [wanted, setWanted] = useState({x: 0, y: 0});
  const [start, setStart] = useState({x: 0, y: 0});
  const reach = (length: number, available: number) => Math.max(0, (length - available) / 2);
  const [reachX, reachY] = [reach(size.width, room.width), reach(size.height, room.height)];
  const place = {x: clamp(wanted.x, -reachX, reachX), y: clamp(wanted.y, -reachY, reachY)};
  return {
    place: {transform: [{translateX: place.x}, {translateY: place.y}]},
    handlers: {
      onStartShouldSetResponder: () => reachX > 0 || reachY > 0,
      onMoveShouldSetResponder: () => reachX > 0 || reachY > 0,
      onResponderGrant: ({nativeEvent}: GestureResponderEvent) =>
        setStart({x: place.x - nativeEvent.pageX, y: place.y - nativeEvent.pageY}),
      onResponderMove: ({nativeEvent}: GestureResponderEvent) =>
        setWanted({x: start.x + nativeEvent.pageX, y: start.y + nativeEvent.pageY}),
    },
  };
}

function Preview({imageUrl, onClose, isMobile}: Omit<ImagePreviewModalProps, 'visible'>) {
  const {top, bottom} = useInsets();
  // Read once an opening: the preview keeps its measures when the phone is turned.
  const [screen] = useState(() => Dimensions.get('window'));
  const [status, setStatus] = useState<'loading' | 'loaded' | 'failed'>('loading');
  const [box, setBox] = useState<Size>(FIRST_BOX);
  const [zoom, setZoom] = useState(1);
  const {place, handlers} = useMoving({width: box.width * zoom, height: box.height * zoom}, screen);
  const uri = /^\w+:/.test(imageUrl) ? imageUrl : (objectAddress('public', imageUrl) ?? '');
  const [isSaving, runAlone] = useOneAtATime();

  useEffect(() => {
    if (status !== 'loading') return;
    const timer = setTimeout(() => {
      console.warn('Image load timeout');
      setStatus('failed');
    }, IMAGE_LOAD_TIMEOUT_MS);
    return () => clearTimeout(timer);
  }, [status]);

  // Also after the time is up: a late picture takes the place of the failure.
  const handleImageLoad = ({source}: ImageLoadEventData) => {
    const size =
      source?.width && source.height ? source : {width: screen.width * 0.6, height: screen.height * 0.6};
    setBox(updateImageStyle(size, screen));
    setStatus('loaded');
  };
  const handleImageError = () => setStatus('failed');
  const handleZoomOut = () => setZoom(now => Math.max(SMALLEST_ZOOM, now / ZOOM_STEP));
  const handleReset = () => setZoom(1);
  const handleZoomIn = () => setZoom(now => Math.min(LARGEST_ZOOM, now * ZOOM_STEP));

  return (
    <View style={[styles.backdrop, {paddingTop: top, paddingBottom: bottom}]}>
      <View {...handlers} style={[styles.middle, isMobile && styles.aboveHint]}>
        <View style={[styles.unmoved, place]}>
          <Image
            source={{uri}}
            contentFit="contain"
            accessibilityLabel="图片预览"
            onLoad={handleImageLoad}
            onError={handleImageError}
            // Not hidden: the picture keeps loading while nothing of it is seen.
            style={[
              styles.picture,
              box,
              {opacity: status === 'loaded' ? 1 : 0.001, transform: [{scale: zoom}]},
            ]}
          />
        </View>
        {status !== 'loaded' && (
          <View style={styles.notice}>
            {status === 'loading' ? (
              <LoadingComponent
                isModal={false}
                displayText="图片加载中..."
                backgroundColor="rgba(255, 255, 255, 0.9)"
              />
            ) : (
              <Text role="alert" style={styles.failure}>
                图片加载失败
              </Text>
            )}
          </View>
        )}
      </View>
      <View style={[styles.bar, {top: top + 12}]}>
        <RoundButton label="关闭" onPress={onClose}>
          <X size={22} color={palette.white} />
        </RoundButton>
        <View style={styles.zoom}>
          {status === 'loaded' && !uri.startsWith('data:') && (
            <RoundButton label="保存图片" onPress={() => void runAlone(() => savePicture(uri))}>
              {isSaving ? (
                <ActivityIndicator size="small" color={palette.white} />
              ) : (
                <Download size={20} color={palette.white} />
              )}
            </RoundButton>
          )}
          <RoundButton label="缩小" onPress={handleZoomOut}>
            <ZoomOut size={20} color={palette.white} />
          </RoundButton>
          <RoundButton label="重置" onPress={handleReset}>
            <Text style={styles.reset}>重置</Text>
          </RoundButton>
          <RoundButton label="放大" onPress={handleZoomIn}>
            <ZoomIn size={20} color={palette.white} />
          </RoundButton>
        </View>
      </View>
      {isMobile && (
        <Text style={[styles.hint, {bottom: bottom + 24}]}>点击按钮进行缩放，滑动查看图片细节</Text>
      )}
    </View>
  );
}

function RoundButton({label, onPress, children}: {label: string; onPress: () => void; children: ReactNode}) {
  return (
    <IconButton hoverType="opacity" aria-label={label} onPress={onPress} style={styles.button}>
      {children}
    </IconButton>
  );
}

const PALE = 'rgba(255, 255, 255, 0.7)';

const styles = StyleSheet.create({
  backdrop: {flex: 1, backgroundColor: 'rgba(0, 0, 0, 0.9)', overflow: 'hidden'},
  // A phone's browser would take the finger for scrolling.
  middle: {flex: 1, alignItems: 'center', justifyContent: 'center', touchAction: 'none'} as ViewStyle,
  // A browser would begin to drag the picture itself.
  unmoved: {pointerEvents: 'none'},
  aboveHint: {marginBottom: 48},
  picture: {borderRadius: 8},
  notice: {
    position: 'absolute',
    width: 200,
    height: 200,
    justifyContent: 'center',
    borderRadius: 16,
    overflow: 'hidden',
  },
  failure: {color: PALE, fontSize: 15, textAlign: 'center'},
  bar: {
    position: 'absolute',
    left: 16,
    right: 16,
    flexDirection: 'row',
    justifyContent: 'space-between',
    pointerEvents: 'box-none',
  },
  zoom: {flexDirection: 'row', gap: 12},
  button: {backgroundColor: 'rgba(60, 60, 60, 0.8)'},
  reset: {color: palette.white, fontSize: 13},
  hint: {position: 'absolute', left: 24, right: 24, textAlign: 'center', color: PALE, fontSize: 13},
});
