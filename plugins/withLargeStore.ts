import {AndroidConfig, withGradleProperties, type ConfigPlugin} from 'expo/config-plugins';

/** The chat caches share one store with everything else that the app keeps, and Android's default is 6 MB. */
export const withLargeStore: ConfigPlugin = config =>
  withGradleProperties(config, project => {
    AndroidConfig.BuildProperties.updateAndroidBuildProperty(
      project.modResults,
      'AsyncStorage_db_size_in_MB',
      '50',
    );
    return project;
  });
