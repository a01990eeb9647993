/*
 * Sets the lint rules in blocks, each for a pattern of files: a base for TypeScript, then
 * additions for the app's source, the browser tests and the templates. Blocks add up, so a
 * component in src gets the base and the Angular rules, and a later block wins where two set the
 * same rule. The processor takes inline templates out of components as HTML, which lets the
 * template rules reach them too.
 */
import js from '@eslint/js';
import angular from 'angular-eslint';
import { defineConfig, globalIgnores } from 'eslint/config';
import rxjs from 'eslint-plugin-rxjs-x';
import ts from 'typescript-eslint';

/**
 * The rules on promises and observables need types, which projectService supplies; without it they
 * cannot run. The first restricted pattern reports an untagged template that begins with a
 * lower-case folder and a slash: `users/${id}` is an error, path`users/${id}` is not. Its
 * tail=false spares texts without a value in them, and the slash is written as an escape because a
 * plain one would end the expression. 'smart' still allows == null.
 */
export default defineConfig(
  globalIgnores(['.angular/', 'android/', 'dist/', 'ios/', 'playwright-report/', 'test-results/']),
  {
    files: ['**/*.ts'],
    extends: [js.configs.recommended, ts.configs.base],
    plugins: { 'rxjs-x': rxjs },
    languageOptions: { parserOptions: { projectService: true } },
    rules: {
      // The compiler knows better.
      'no-undef': 'off',
      'no-redeclare': 'off',
      'no-dupe-class-members': 'off',
      'no-unused-vars': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', ignoreRestSiblings: true }],
      'eqeqeq': ['error', 'smart'],

      // Work that nobody waits for, and requests that are never sent.
      '@typescript-eslint/no-floating-promises': 'error',
      '@typescript-eslint/no-misused-promises': ['error', { checksVoidReturn: false }],
      '@typescript-eslint/await-thenable': 'error',
      'rxjs-x/no-floating-observables': 'error',

      '@typescript-eslint/no-explicit-any': 'error',
      '@typescript-eslint/no-base-to-string': 'error',
      '@typescript-eslint/require-array-sort-compare': 'error',
      '@typescript-eslint/switch-exhaustiveness-check': ['error', { considerDefaultExhaustiveForUnions: true }],
    },
  },
  {
    files: ['src/**/*.ts'],
    extends: [angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    rules: {
      'no-restricted-syntax': [
        'error',
        {
          selector:
            ':not(TaggedTemplateExpression) > TemplateLiteral > TemplateElement:first-child[value.raw=/^[a-z][-_a-z]+\\u002F/][tail=false]',
          message: 'Values in a path to the platform are encoded: write path`...`, from the API provider.',
        },
        {
          selector: "NewExpression[callee.name='Error'] > CallExpression[callee.name='t']",
          message: 'The user reads the text of a UserError only.',
        },
        {
          selector: "CallExpression[callee.name='inject'] > TSInstantiationExpression",
          message:
            'This gives a type with `any` in it. Write inject<Nav<Portal>>(Nav) in place of inject(Nav<Portal>).',
        },
      ],
      '@typescript-eslint/no-restricted-imports': [
        'error',
        {
          paths: ['@ionic/angular', '@ionic/angular/common', '@ionic/angular/lazy'].map(name => ({
            name,
            message:
              "It loads every component at once: import from the component's own entry, '@ionic/angular/ion-...'.",
            allowTypeImports: true,
          })),
          patterns: [
            {
              regex: '^\\.\\./\\.\\./',
              message: "An import that climbs two folders or more starts with the alias '@/', which is src/.",
            },
          ],
        },
      ],
    },
  },
  {
    files: ['e2e/**/*.ts'],
    // A fixture that needs no other one says so with an empty pattern.
    rules: { 'no-empty-pattern': 'off' },
  },
  {
    files: ['src/**/*.html'],
    ignores: ['src/index.html'],
    extends: [angular.configs.templateRecommended, angular.configs.templateAccessibility],
  },
);
