const roles =
  `textbox combobox listbox option button link checkbox menu menuitem menuitemradio menuitemcheckbox radio slider
  switch tab dialog`.split(/\s+/)

/** What has a menu of its own, or the browser's: fields, controls, and whatever says so. */
const excluded = [
  '[data-disable-global-context-menu=true], [data-native-context-menu=true]',
  'input, textarea, select, option, button, a[href], label, summary, img, video',
  '[contenteditable=true], [contenteditable=""], [contenteditable=plaintext-only]',
  ...roles.map(role => `[role=${role}]`),
].join()

/** Whether the frame's own menu stays away from a right click: what the browser offers there is of more use. */
export function isGlobalContextMenuExcluded({ target }: Pick<Event, 'target'>) {
  if (window.getSelection()?.toString().trim()) return true
  const element = target instanceof Element ? target : target instanceof Node ? target.parentElement : null
  return !!element?.closest(excluded)
}
