import { readdirSync } from 'node:fs'

const rules = {
  'typescript/no-explicit-any': 'error',
  'typescript/no-non-null-assertion': 'error',
  'typescript/ban-ts-comment': 'error',
  'react/rules-of-hooks': 'error',
  'react/exhaustive-deps': 'error',
  'react/no-unstable-nested-components': ['error', { allowAsProps: true }],
  'import/no-duplicates': 'error',
  'jest/expect-expect': 'off',
  'jest/no-conditional-expect': 'off',
  'jest/require-to-throw-message': 'off',
  eqeqeq: ['error', 'always', { null: 'ignore' }],
  'no-var': 'error',
  'prefer-const': 'error',
  'import/no-cycle': 'error',
  'react/todo': 'error',
  'react/unsupported-syntax': 'error',
}

/**
 * The floors of `src/`, from the lowest to the highest. A floor may import itself and those below it. A folder that
 * isn't listed is a feature and stands between `composer` and `shell`.
 */
const floors = [
  ['platform'],
  ['app/*'],
  ['app/store', 'app/navigation', 'app/widgets'],
  ['services'],
  ['lib', 'calls'],
  ['frames'],
  ['composer'],
]

const listed = [...floors.flat().map((folder) => folder.split('/')[0]), 'shell', 'testing', 'assets']
const features = readdirSync('src').filter((name) => !name.includes('.') && !listed.includes(name))

/** Two folders that are one feature. Any other feature is imported through its `index.ts`. */
const partners = { blasts: 'blast_editors', campaigns: 'campaign_editors' }
const sameFeature = (feature) =>
  [feature, ...(Object.entries(partners).find((pair) => pair.includes(feature)) ?? [])].map((name) => `${name}/**`)

const deviceLibraries = [
  'expo-*',
  'expo-*/**',
  '!expo-image',
  '@sentry/*',
  '@react-native-async-storage/*',
  'react-native-{webview,file-viewer-turbo}',
]

/** React Query's own hook would leave data on the screen that a failed write has made outdated. */
const ownUseQuery = {
  name: '@tanstack/react-query',
  importNames: ['useQuery'],
  message: 'Import it from @/calls/useQuery.',
}

/** Files in `folder` may import what matches `allowed`, and nothing else of the app. */
const imports = (folder, allowed, message) => ({
  files: [`src/${folder}${folder.endsWith('*') ? '.ts' : '/**'}`],
  rules: {
    'no-restricted-imports': [
      'error',
      {
        paths: [ownUseQuery],
        patterns: [
          {
            group: [
              '../**',
              '@/**',
              // The server's records are types, which every floor may name.
              ...['assets/**', 'services/records', ...allowed].map((path) => `!@/${path}`),
              // The files next to these folders stand below them.
              ...(folder === 'app/*' ? ['./{store,navigation,widgets}/**', './store'] : []),
              ...(folder === 'platform' ? [] : deviceLibraries),
            ],
            message,
          },
        ],
      },
    ],
  },
})

const pathsOf = (folder) => (folder.endsWith('*') ? folder : `${folder}/**`)
const upTo = (floor) =>
  floors
    .slice(0, floor + 1)
    .flat()
    .map(pathsOf)

export default {
  plugins: ['typescript', 'unicorn', 'oxc', 'react', 'import', 'jest', 'promise'],
  categories: { correctness: 'error' },
  rules,
  ignorePatterns: ['ios', 'android', 'dist-*'],
  overrides: [
    { files: ['src/**'], rules: { 'no-restricted-globals': ['error', 'fetch', 'XMLHttpRequest'] } },
    {
      files: ['src/services/http.ts', 'src/platform/*.web.ts', 'src/testing/**', 'src/**/*.test.{ts,tsx}'],
      rules: { 'no-restricted-globals': 'off' },
    },
    ...floors.flatMap((folders, floor) =>
      folders.map((folder) => imports(folder, upTo(floor), `${folder} may import only what stands below it.`)),
    ),
    ...features.map((feature) =>
      imports(
        feature,
        [...upTo(floors.length), '*', ...sameFeature(feature)],
        'A feature imports the floors below it, and another feature through its index.ts.',
      ),
    ),
    imports('shell', ['**'], 'Only platform/ imports device libraries.'),
    { files: ['src/**/*.test.{ts,tsx}'], rules: { 'no-restricted-imports': 'off' } },
  ],
}
