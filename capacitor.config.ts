import type { CapacitorConfig } from '@capacitor/cli';

const config: CapacitorConfig = {
  appId: 'com.olvenu.domvaro',
  appName: 'Olvenu Domvaro',
  webDir: 'dist/app',
  // The bridge would print what passes it, passwords included.
  loggingBehavior: 'none',
  backgroundColor: '#ffffff',
  zoomEnabled: false,
  server: {
    // Gateway, pictures and sockets speak plain HTTP on the home network.
    androidScheme: 'http',
    cleartext: true,
  },
  plugins: {
    // Requests go through the phone: the gateway sends no headers that let a web view read it.
    CapacitorHttp: { enabled: true },
    CapacitorSQLite: {
      iosDatabaseLocation: 'Library/CapacitorDatabase',
      iosIsEncryption: false,
      androidIsEncryption: false,
    },
    // Behind a see-through status bar the web view would otherwise not make room for the keyboard.
    Keyboard: { resizeOnFullScreen: true },
    // The open app shows its own alert.
    PushNotifications: { presentationOptions: [] },
    SplashScreen: { launchAutoHide: false, backgroundColor: '#4e8ef7', showSpinner: false },
  },
};

export default config;
