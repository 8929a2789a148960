/*
 * Lays out a small Angular project on disk that can be built like the real app and then measured
 * beside it. It links the installed packages into the target folder first, then writes the
 * settings, the page and the start-up code from strings held here. The folder has to exist already
 * and hold no node_modules, and the process has to run from the root of the project whose packages
 * are used.
 */
import { mkdirSync, symlinkSync, writeFileSync } from 'node:fs';
import { dirname, join, resolve } from 'node:path';

/**
 * Writes an app of one page with one field, in the same look and with the same packages: what the
 * framework itself takes to start.
 * @param {string} folder
 */
export function writeEmptyApp(folder) {
  // A junction lets Windows link a folder without special rights; it needs an absolute target,
  // which resolve() supplies. Other systems ignore the type.
  symlinkSync(resolve('node_modules'), join(folder, 'node_modules'), 'junction');
  // Keys are paths below the folder. The empty `browser` puts the built page straight into dist,
  // where the benchmark serves it, instead of dist/browser.
  const files = {
    'package.json': '{ "type": "module" }',
    'angular.json': JSON.stringify({
      version: 1,
      cli: { analytics: false },
      projects: {
        empty: {
          projectType: 'application',
          root: '',
          architect: {
            build: {
              builder: '@angular/build:application',
              options: {
                browser: 'main.ts',
                index: 'index.html',
                outputPath: { base: 'dist', browser: '' },
                polyfills: ['zone.js'],
                tsConfig: 'tsconfig.json',
                styles: ['node_modules/@ionic/angular/css/core.css'],
              },
            },
          },
        },
      },
    }),
    'tsconfig.json': JSON.stringify({
      compilerOptions: { target: 'ES2022', module: 'ES2022', moduleResolution: 'bundler' },
      files: ['main.ts'],
    }),
    'index.html': `<!doctype html><html><head><title>Empty</title><base href="/" /></head>
      <body><app-root></app-root></body></html>`,
    'main.ts': `
      import { Component, provideZoneChangeDetection } from '@angular/core';
      import { bootstrapApplication } from '@angular/platform-browser';
      import { IonApp } from '@ionic/angular/ion-app';
      import { IonContent } from '@ionic/angular/ion-content';
      import { IonInput } from '@ionic/angular/ion-input';
      import { provideIonicAngular } from '@ionic/angular/provide';

      @Component({
        selector: 'app-root',
        imports: [IonApp, IonContent, IonInput],
        template: '<ion-app><ion-content><ion-input label="Name" /></ion-content></ion-app>',
      })
      class Root {}

      void bootstrapApplication(Root, {
        providers: [provideZoneChangeDetection(), provideIonicAngular({ mode: 'ios' })],
      });`,
  };
  for (const [name, text] of Object.entries(files)) {
    // With `recursive`, a folder that exists is no error, and a name such as 'src/main.ts' would
    // get its folder first.
    mkdirSync(dirname(join(folder, name)), { recursive: true });
    writeFileSync(join(folder, name), text);
  }
}
