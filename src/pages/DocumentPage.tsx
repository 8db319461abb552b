import {useEffect, useState} from 'react';
import {ScrollView, StyleSheet, Text, View} from 'react-native';
import {getLatestDocumentationByKey, type DocumentationKey} from '@/api/documentation';
import {NETWORK_ERROR_TEXT} from '@/core/request/failureText';
import {useSimpleNavigation} from '@/core/simpleNavigation';
import {MarkdownComponents} from '@/messages/MarkdownComponents';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralMobileHeader} from '@/ui/GeneralMobileHeader';
import {LeftReturn} from '@/ui/icons';
import {LoadingComponent} from '@/ui/LoadingComponent';
import {useResponsive} from '@/ui/responsive';
import {useInsets} from '@/ui/useInsets';
import type {MobileNavigation} from '@/workspace/navigate';

export interface DocumentPageProps {
  /** Names the document on the backend. */
  documentKey: DocumentationKey;
  title: string;
  /** Where back leads in a phone's browser, which has no stack of screens. */
  pathBehind: string;
  navigation?: MobileNavigation;
}

/** One of the service's legal texts, in the version that holds when the page opens. */
export function DocumentPage({documentKey, title, pathBehind, navigation}: DocumentPageProps) {
  const {Colors} = useThemeContext();
  const {bottom} = useInsets();
  const {isMobileWeb} = useResponsive();
  const {navigate: openPath} = useSimpleNavigation();
  const [text, setText] = useState<string>();
  const [hasFailed, setHasFailed] = useState(false);

  useEffect(() => {
    let isOpen = true;
    getLatestDocumentationByKey(documentKey).then(
      document => {
        if (isOpen) setText(document?.content || '');
      },
      failure => {
        console.error(`Failed to fetch ${documentKey.toLowerCase()} content:`, failure);
        if (isOpen) setHasFailed(true);
      },
    );
    return () => {
      isOpen = false;
    };
  }, [documentKey]);

  function goBack() {
    navigation?.goBack();
    if (isMobileWeb) openPath(pathBehind);
  }

  return (
    <View style={styles.page}>
      <GeneralMobileHeader
        title={title}
        backIcon={<LeftReturn />}
        onBackPress={goBack}
        titleStyle={styles.title}
      />
      {text === undefined && !hasFailed ? (
        <LoadingComponent isModal={false} />
      ) : (
        <ScrollView
          showsVerticalScrollIndicator={false}
          contentContainerStyle={[styles.body, {paddingBottom: 16 + bottom}]}
        >
          {hasFailed ? (
            <Text role="alert" style={[styles.failure, {color: Colors.TEXT_2}]}>
              {NETWORK_ERROR_TEXT}
            </Text>
          ) : (
            <MarkdownComponents content={text ?? ''} isVerySmallScreen={false} />
          )}
        </ScrollView>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1, backgroundColor: '#ffffff'},
  title: {fontSize: 18, fontWeight: '600'},
  body: {padding: 16},
  failure: {marginTop: 48, fontSize: 14, lineHeight: 20, textAlign: 'center'},
});
