const ReactNativeEnv = require('@react-native/jest-preset/jest/react-native-env.js')

// jest-expo replaces fetch and its companions by native ones, which don't exist here. Node's are kept aside for
// src/testing/standIns.ts, so that tests can talk to the local service.
module.exports = class extends ReactNativeEnv {
  constructor(...args) {
    super(...args)
    this.global.nodeHttp = { fetch, Headers, Request, Response, FormData, Blob, File }
  }
}
