/** Whoever adds a condition goes on with its first word. In a branch, the first that is added makes a group of the one before. */
export function focusNewest(button: HTMLElement) {
  const group = button.closest('.rule-group')
  const line = button.closest('.rule-line:not(.rule-line--small)')
  const section = button.closest('section')
  requestAnimationFrame(() => {
    const around = group ?? line?.querySelector('.rule-group') ?? section
    const conditions = around?.querySelectorAll('[data-condition]')
    conditions?.[conditions.length - 1]?.querySelector<HTMLElement>('.automation-word')?.focus()
  })
}
