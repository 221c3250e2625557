// Jest doesn't support `import()` without a Node flag. This replaces it with a `require` in a promise.
module.exports = ({ template }) => ({
  visitor: {
    Import({ parentPath: call }) {
      call.replaceWith(template.expression.ast`Promise.resolve().then(() => require(${call.node.arguments[0]}))`)
    },
  },
})
