// The package needs its native part as soon as it is loaded.
module.exports = {__esModule: true, WebView: 'WebView', default: 'WebView'};
