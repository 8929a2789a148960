/**
 * Takes the focus along to the page that comes in, so that keyboard and screen reader go on there:
 * to the control from which the user had left it, or else to its heading. The framework's own
 * setting for this takes that control out of the Tab order and scrolls pages that are still moving.
 */
export function takeFocusAlong(app: HTMLElement): void {
  const leftFrom = new WeakMap<Element, HTMLElement>();
  const onPage = (hook: string, run: (page: HTMLElement) => void) => {
    const listener = ({ target }: Event) => {
      if (target instanceof HTMLElement) run(target);
    };
    app.addEventListener(hook, listener, { capture: true });
  };

  onPage('ionViewWillLeave', (page) => {
    const focused = page.contains(document.activeElement) && focusedElement();
    // A text field would open the phone's keyboard when the user comes back.
    if (focused && !focused.matches('input, textarea')) leftFrom.set(page, focused);
  });

  onPage('ionViewDidEnter', (page) => {
    const focused = document.activeElement;
    // A dialog or the tab bar keeps it.
    const isKept = !focused?.contains(page) && !page.parentElement?.contains(focused);
    if (isKept || page.contains(focused)) return;
    // A page without a title begins with a question.
    const headings = [...page.querySelectorAll<HTMLElement>('h1, h2')];
    const titles = headings.filter(({ textContent }) => textContent.trim());
    for (const goal of [leftFrom.get(page), ...titles, page]) {
      if (goal && takesFocus(goal)) return;
    }
  });
}

function takesFocus(element: HTMLElement): boolean {
  if (element.matches('h1, h2, .ion-page')) element.tabIndex = -1;
  element.focus({ preventScroll: true });
  return focusedElement() === element;
}

/** Also within the framework's own elements. */
function focusedElement(): HTMLElement | null {
  let element = document.activeElement;
  while (element?.shadowRoot?.activeElement) element = element.shadowRoot.activeElement;
  return element instanceof HTMLElement ? element : null;
}
