const ReactNativeEnv = require('@react-native/jest-preset/jest/react-native-env.js')

// jest-expo replaces `fetch` and related globals with native versions, which don't work in tests. This keeps Node's own
// for src/testing/standIns.ts, so that tests can send requests to the local service.
module.exports = class extends ReactNativeEnv {
  constructor(...args) {
    super(...args)
    this.global.nodeHttp = { fetch, Headers, Request, Response, FormData, Blob, File }
  }
}
