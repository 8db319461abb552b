// Unit tests run with the system's key store in memory.
const items = new Map();

module.exports = {
  getItemAsync: jest.fn(async key => items.get(key) ?? null),
  setItemAsync: jest.fn(async (key, value) => void items.set(key, value)),
  deleteItemAsync: jest.fn(async key => void items.delete(key)),
};
