// The web view's cookie store is native, and its package cannot be loaded here.
module.exports = {clearAllStores: jest.fn(async () => true)};
