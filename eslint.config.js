/*
 * Sets which mistakes ESLint reports in each part of the program: general TypeScript rules first,
 * then rules for the app's sources, its import boundaries, the templates, the tests and the
 * scripts. A file takes the settings of every block whose pattern matches it, and where two blocks
 * set the same rule with options, the later one wins outright. Order therefore matters: broad
 * patterns stand before narrow ones, and each block that sets the import rule again has to repeat
 * the ban on the Ionic barrel. The import blocks for providers come from one helper, so that they
 * share this common part.
 */
import js from '@eslint/js';
import angular from 'angular-eslint';
import { defineConfig, globalIgnores } from 'eslint/config';
import typescript from 'typescript-eslint';

const IONIC = {
  name: '@ionic/angular',
  allowTypeImports: true,
  message:
    "Take each part from its own path, such as '@ionic/angular/ion-button': this one puts every control into the start-up bundle.",
};

/** Constants that `DeviceType`, `UiDeviceType` and `CapabilityName` spell out as well. */
const DEVICE_WORDS = [
  ...['DIMMER', 'DOOR_LOCK', 'LIGHT_BULB', 'CAMERA', 'DOOR_SENSOR', 'PLUG', 'PLUG_METER'],
  ...['LIGHT_SWITCH', 'SIREN', 'MOTION_SENSOR', 'MULTI_SENSOR', 'THERMOSTAT', 'SMOKE_DETECTOR'],
  ...['DOOR_BELL', 'REPEATER', 'UNKNOWN', 'SWITCH', 'SLIDER', 'SENSOR', 'CONTROLLER', 'IPSO_\\w+'],
];

/** What the files of one room may not import; a later block replaces an earlier one as a whole. */
const keepOut = (
  /** @type {string} */ room,
  /** @type {string[]} */ others,
  /** @type {string} */ message,
) => ({
  files: [`src/app/providers/${room}**/*.ts`],
  rules: {
    '@typescript-eslint/no-restricted-imports': [
      'error',
      {
        paths: [IONIC],
        patterns: [
          {
            group: ['**/pages/**'],
            message:
              'A provider serves pages and knows none; RootNavigation alone loads some with import().',
          },
          ...(others.length ? [{ group: others.map((other) => `**/${other}/**`), message }] : []),
        ],
      },
    ],
  },
});

const SUBJECTS = [
  'live-events',
  'sign-in',
  'devices',
  'rooms',
  'scenes',
  'automations',
  'gateway',
  'navigation',
];

/**
 * A file such as src/app/providers/gateway/a.ts matches the blocks for all TypeScript, for src,
 * for all providers and for the gateway. Its import rule comes from the last of these alone, so
 * the call with an empty room has to stand before the calls with a named one, or it would lift
 * their extra bans. The block for tests likewise has to follow the strict presets that it loosens.
 * The presets need type information, so a TypeScript file has to belong to one of the two projects
 * named in `parserOptions`.
 */
export default defineConfig([
  globalIgnores(['dist', 'android', 'ios', '.angular', 'test-results', 'playwright-report']),
  js.configs.recommended,
  {
    files: ['**/*.ts'],
    extends: [typescript.configs.strictTypeChecked, typescript.configs.stylisticTypeChecked],
    languageOptions: {
      parserOptions: { project: ['tsconfig.test.json', 'tsconfig.node.json'] },
    },
    rules: {
      '@typescript-eslint/no-confusing-void-expression': ['error', { ignoreArrowShorthand: true }],
      '@typescript-eslint/no-extraneous-class': [
        'error',
        { allowStaticOnly: true, allowWithDecorator: true },
      ],
      '@typescript-eslint/no-unused-vars': [
        'error',
        { argsIgnorePattern: '^_', varsIgnorePattern: '^_', ignoreRestSiblings: true },
      ],
      '@typescript-eslint/prefer-nullish-coalescing': [
        'error',
        { ignorePrimitives: { string: true } },
      ],
      '@typescript-eslint/restrict-template-expressions': ['error', { allowNumber: true }],
      // Playwright reads the names of a fixture's needs from the pattern, an empty one included.
      'no-empty-pattern': ['error', { allowObjectPatternsAsParameters: true }],
      // A method can be async because its interface is, and empty because there is nothing to do.
      '@typescript-eslint/no-empty-function': 'off',
      '@typescript-eslint/require-await': 'off',
      // What comes from outside can differ from its type, and fields change while a method waits.
      '@typescript-eslint/no-unnecessary-condition': 'off',
      '@typescript-eslint/no-unnecessary-type-conversion': 'off',
      '@typescript-eslint/no-unnecessary-type-parameters': 'off',
      '@typescript-eslint/no-deprecated': 'off',
      '@typescript-eslint/no-dynamic-delete': 'off',
      '@typescript-eslint/unbound-method': 'off',
      'no-control-regex': 'off',
    },
  },
  {
    files: ['src/**/*.ts'],
    extends: [angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    rules: {
      '@typescript-eslint/no-restricted-imports': ['error', IONIC],
      'no-restricted-syntax': [
        'error',
        {
          selector: `MemberExpression[object.name=Constants][property.name=/^(${DEVICE_WORDS.join('|')})$/]`,
          message: "Write the word itself, such as 'doorlock': its type knows every one.",
        },
        {
          selector: 'AssignmentExpression[left.property.name=/^on[a-z]+$/]',
          message: 'Nothing is drawn after such a callback: take addEventListener().',
        },
      ],
    },
  },
  keepOut('', [], ''),
  keepOut(
    'transport/',
    SUBJECTS,
    'The transport carries requests of every subject and knows none.',
  ),
  keepOut(
    'gateway/',
    ['devices'],
    "The gateway's settings and the smart home's devices know nothing of each other.",
  ),
  keepOut(
    'devices/',
    ['gateway'],
    "The gateway's settings and the smart home's devices know nothing of each other.",
  ),
  {
    files: ['src/app/pages/**/*.ts'],
    rules: {
      '@typescript-eslint/no-restricted-imports': [
        'error',
        {
          paths: [IONIC],
          patterns: [
            {
              group: ['**/gateway-validators', '**/ip-filter-rules'],
              allowTypeImports: true,
              message: 'Screens check what was typed through RGValidationProvider.',
            },
          ],
        },
      ],
    },
  },
  {
    files: ['src/**/*.html'],
    extends: [angular.configs.templateRecommended, angular.configs.templateAccessibility],
    // A component on a button or a label brings the content.
    rules: {
      '@angular-eslint/template/elements-content': 'off',
      '@angular-eslint/template/label-has-associated-control': 'off',
    },
  },
  {
    files: ['**/*.test.ts', 'e2e/**/*.ts', 'simulator/**/*.ts'],
    rules: {
      '@typescript-eslint/no-non-null-assertion': 'off',
      '@typescript-eslint/no-unsafe-argument': 'off',
      '@typescript-eslint/no-unsafe-assignment': 'off',
      '@typescript-eslint/no-unsafe-member-access': 'off',
      '@typescript-eslint/no-unsafe-return': 'off',
      // Fastify's reply only looks like a promise.
      '@typescript-eslint/return-await': 'off',
    },
  },
  {
    // Their types are checked, names included.
    files: ['scripts/**'],
    rules: { 'no-undef': 'off' },
  },
]);
