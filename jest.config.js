// Packages whose version for React Native consists of ES modules, which Jest can't run untransformed.
const modules = [
  'react-native',
  '@react-',
  'expo',
  '@expo',

  '@shopify',
  'react-redux',
  '@reduxjs',
  'redux',
  'reselect',
  'immer',
]

const phone = (os) => ({
  displayName: os,
  preset: `jest-expo/${os}`,
  testMatch: ['<rootDir>/src/**/*.test.ts?(x)'],
  testEnvironment: '<rootDir>/jest.env.js',
  setupFiles: ['<rootDir>/src/testing/standIns.ts'],
  // Transform the sources as Metro does, with the React Compiler.
  transform: {
    '\\.[jt]sx?$': [
      'babel-jest',
      {
        plugins: ['./jest.imports.js'],
        caller: { name: 'metro', bundler: 'metro', platform: os, supportsReactCompiler: true },
      },
    ],
  },
  resolver: 'react-native-worklets/jest/resolver',
  transformIgnorePatterns: [`/node_modules/(?!(${modules.join('|')}))`, '/node_modules/@react-native/babel-preset/'],
})

const service = {
  displayName: 'service',
  testEnvironment: 'node',
  testMatch: ['<rootDir>/local-service/**/*.test.ts'],
}

module.exports = { projects: [phone('ios'), phone('android'), service], testTimeout: 60_000 }
