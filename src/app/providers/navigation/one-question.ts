type Overlay = HTMLIonActionSheetElement | HTMLIonAlertElement;

/** Asks something once at a time: further taps meanwhile open no second overlay. */
export class OneQuestion {
  private isOpen = false;

  /** True once the user gives the answer of this role. */
  async ask(create: () => Promise<Overlay>, role: string): Promise<boolean> {
    if (this.isOpen) return false;
    this.isOpen = true;
    try {
      const overlay = await create();
      // On their way in, its buttons pass under a finger that has tapped twice.
      overlay.classList.add('ov-untouched');
      await overlay.present();
      overlay.classList.remove('ov-untouched');
      return (await overlay.onDidDismiss()).role === role;
    } finally {
      this.isOpen = false;
    }
  }
}
