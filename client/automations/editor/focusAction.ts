import type { ActionPath } from '#common/automations/model/rule.ts'

/** A word that the rule can not do without. */
export const missingWord =
  ".automation-word:is(.is-blank, :placeholder-shown):not(.is-optional), .automation-people--word:not(.is-optional) > [data-selected='false']"

/** Whoever draws the steps of a rule finds by it where one is written. */
export const actionElementId = (path: ActionPath) => `process-rule-action-${path.join('-')}`

/** Brings the line of a step into view once it is drawn, and puts the focus on its first word, or on the first that is still missing. */
export function focusAction(path: ActionPath, { isNew }: { isNew?: boolean } = {}) {
  requestAnimationFrame(() => {
    const line = document.getElementById(actionElementId(path))
    line?.scrollIntoView({ block: 'center' })
    const first = (selector: string) => line?.querySelector<HTMLElement>(selector)
    const word = (isNew && first(missingWord)) || first('button, input, select, textarea')
    word?.focus({ preventScroll: true })
  })
}
