/** @type {import('jest').Config} */
module.exports = {
  preset: 'jest-expo/android',
  testMatch: ['<rootDir>/{src,backend,scripts}/**/*.test.{ts,tsx}'],
  moduleNameMapper: {'^@/(.*)$': '<rootDir>/src/$1'},
  setupFiles: ['<rootDir>/scripts/jestSetup.ts'],
};
