import { APACHE_LICENSE, BSD_LICENSE, MIT_LICENSE, OPEN_FONT_LICENSE } from './license-texts';

type Kind = 'heading' | 'section' | 'text' | 'list' | 'divider';
export type Paragraph = readonly [kind: Kind, text: string];

interface Components {
  mit: readonly string[];
  apache: readonly string[];
}

const everywhere: Components = {
  mit: [
    'Angular and Zone.js © 2010-2026 Google LLC',
    'Ionic Framework, Ionicons and Capacitor © 2015-present Drifty Co.',
    'Capacitor plug-ins © 2020-present Ionic',
    'Capacitor Secure Storage © 2020-present Aparajita Fishman',
    'Capacitor SQLite © 2020-2024 Quéau Jean Pierre',
    'Capacitor Media © Nisala Kalupahana',
    'Noble Ciphers © 2022 Paul Miller, © 2016 Thomas Pornin',
    'Swiper © 2019 Vladimir Kharlampidi',
    'Tabler Icons © 2020-2026 Paweł Kuna',
  ],
  apache: [
    'RxJS © 2015-2018 Google, Inc., Netflix, Inc., Microsoft Corp. and contributors',
    'Apache Cordova © The Apache Software Foundation',
  ],
};

const android: Components = {
  mit: [],
  apache: [
    'AndroidX and Material Components © The Android Open Source Project',
    'Firebase Cloud Messaging © Google LLC',
    'Kotlin © JetBrains s.r.o. and Kotlin contributors',
    'AndroidSVG © Paul LeBeau, Cave Rock Software Ltd.',
    'OkHttp and Okio © Square, Inc.',
  ],
};

const apple: Components = {
  mit: [
    'KeychainSwift © Evgenii Neumerzhitckii',
    'SDWebImage © Olivier Poitrine',
    'ZIPFoundation © Thomas Zoechling',
  ],
  apache: [],
};

export const androidAgreement = agreement(android);
export const appleAgreement = agreement(apple);

function agreement(own: Components): Paragraph[] {
  return [
    ['heading', 'Olvenu Domvaro'],
    [
      'text',
      'Olvenu Domvaro is provided under the MIT License. It is built with the components named ' +
        'below, each of which stays under its own license.',
    ],

    ['divider', 'MIT License'],
    ...list([...everywhere.mit, ...own.mit]),
    ['text', MIT_LICENSE],

    ['divider', 'BSD 3-Clause License'],
    ['list', 'SQLCipher © Zetetic LLC'],
    ['text', BSD_LICENSE],

    ['divider', 'SIL Open Font License 1.1'],
    ['list', 'Figtree © 2022 The Figtree Project Authors'],
    ...sections(OPEN_FONT_LICENSE),

    ['divider', 'Apache License 2.0'],
    ...list([...everywhere.apache, ...own.apache]),
    ['heading', 'Apache License, Version 2.0, January 2004'],
    ['text', 'http://www.apache.org/licenses/'],
    ['heading', 'Terms and Conditions for Use, Reproduction, and Distribution'],
    ...sections(APACHE_LICENSE),
    ['text', 'END OF TERMS AND CONDITIONS'],
  ];
}

function list(components: readonly string[]): Paragraph[] {
  return components.map((component) => ['list', component]);
}

function sections(license: readonly (readonly [string, string])[]): Paragraph[] {
  return license.flatMap(([heading, text]): Paragraph[] => [
    ['section', heading],
    ['text', text],
  ]);
}
