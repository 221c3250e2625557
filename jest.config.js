const phone = (os) => ({
  displayName: os,
  preset: `jest-expo/${os}`,
  testMatch: ['<rootDir>/src/**/*.test.ts?(x)'],
  testEnvironment: '<rootDir>/jest.env.js',
  setupFiles: ['<rootDir>/jest.setup.ts'],
  resolver: 'react-native-worklets/jest/resolver',
})

const service = {
  displayName: 'service',
  testEnvironment: 'node',
  testMatch: ['<rootDir>/local-service/**/*.test.ts'],
}

module.exports = { projects: [phone('ios'), phone('android'), service], testTimeout: 20_000 }
