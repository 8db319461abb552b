// Unit tests run with the device store in memory.
module.exports = require('@react-native-async-storage/async-storage/jest/async-storage-mock');
