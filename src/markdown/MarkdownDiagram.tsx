import {useContext} from 'react';
import {View} from 'react-native';
import {useIsCaptured} from '@/ui/pictures/useIsCaptured';
import {CapturedDiagram} from './diagram/CapturedDiagram';
import {MobileMermaidDiagram, MobileMermaidLoadingPlaceholder} from './diagram/MobileMermaidDiagram';
import {DiagramSettings} from './look';

/** A diagram in a text: a placeholder until the text is complete. */
export function MarkdownDiagram({content}: {content: string}) {
  const {isDeferred, isVerySmallScreen} = useContext(DiagramSettings);
  if (useIsCaptured()) return <CapturedDiagram content={content} />;
  return (
    <View style={{width: '100%'}}>
      {isDeferred ? (
        <MobileMermaidLoadingPlaceholder isVerySmallScreen={isVerySmallScreen} />
      ) : (
        <MobileMermaidDiagram content={content} isVerySmallScreen={isVerySmallScreen} />
      )}
    </View>
  );
}
