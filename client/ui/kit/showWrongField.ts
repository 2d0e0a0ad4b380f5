/**
 * Leads to the first field in which something stands that can't be read, and says so there. Until it is corrected, nothing may be saved
 * or sent: the value of the field is another one.
 */
export function showWrongField(form: HTMLElement | null) {
  const wrong = [...(form?.querySelectorAll('input') ?? [])].find(({ validity }) => validity.customError)
  wrong?.focus()
  wrong?.reportValidity()
  return !!wrong
}
