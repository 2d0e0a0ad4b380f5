import type { KeyboardEvent } from 'react'

/** Only the chosen tab of a list takes part in Tab; on it the arrows, Home and End choose another. */
export function tabKeys(event: KeyboardEvent<HTMLElement>) {
  const list = event.currentTarget.closest('[role=tablist]')!
  const tabs = [...list.querySelectorAll<HTMLElement>('[role=tab]:not(:disabled)')]
  const at = tabs.indexOf(event.currentTarget)
  const ahead = getComputedStyle(list).direction === 'rtl' ? -1 : 1
  const target = { ArrowRight: at + ahead, ArrowLeft: at - ahead, Home: 0, End: -1 }[event.key]
  if (target === undefined) return
  event.preventDefault()
  const tab = tabs.at(target % tabs.length)!
  tab.focus()
  tab.click()
}
