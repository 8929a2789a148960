// For zone.js, which reads them as it loads: what it leaves alone makes every start quicker. The app
// is drawn again after events, answers and timers, but not after a callback that is set as a
// property, such as `onload`; a lint rule keeps these out.
Object.assign(globalThis, {
  __Zone_disable_on_property: true,
  __Zone_disable_customElements: true,
});
