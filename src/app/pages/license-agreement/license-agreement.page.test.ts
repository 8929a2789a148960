import { TestBed } from '@angular/core/testing';
import { IonNav } from '@ionic/angular/ion-nav';

import { registerIcons } from '../../icons';
import { PHONE } from '../../phone/phone';
import { LicenseAgreementPage } from './license-agreement.page';

describe('LicenseAgreementPage', () => {
  beforeAll(registerIcons);

  it.each([
    ['android', 'androidEula', 'AndroidX'],
    ['ios', 'appleEula', 'KeychainSwift'],
    ['other', 'appleEula', 'KeychainSwift'],
  ])('shows one version on a phone of kind %s', (kind, style, component) => {
    TestBed.configureTestingModule({
      providers: [
        { provide: IonNav, useValue: {} },
        { provide: PHONE, useValue: { platform: { kind } } },
      ],
    });
    const page = TestBed.createComponent(LicenseAgreementPage);
    page.detectChanges();
    const shown = (page.nativeElement as HTMLElement).querySelectorAll(
      'ion-content > :not([hidden])',
    );

    expect([...shown].map((version) => version.className)).toEqual([style]);
    expect(shown[0]?.textContent).toContain(component);
    expect(shown[0]?.lastElementChild?.textContent).toBe('END OF TERMS AND CONDITIONS');
  });
});
