/** Browsers that translate a page rewrite its texts under React, which then fails. */
export function applyNoTranslate() {
  for (const element of [document.documentElement, document.body, document.getElementById('root')]) {
    element?.setAttribute('translate', 'no')
    element?.classList.add('notranslate')
  }
  const known = document.querySelector<HTMLMetaElement>('meta[name="google"]')
  const meta = known ?? Object.assign(document.createElement('meta'), { name: 'google' })
  meta.content = 'notranslate'
  if (!known) document.head.append(meta)
}
