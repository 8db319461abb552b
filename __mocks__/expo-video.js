// The package needs its native part as soon as it is loaded.
module.exports = {useVideoPlayer: () => ({}), VideoView: 'VideoView'};
