/** Joins the class names that there are. Utilities of the caller win over a control's own look by their layer. */
export const classNames = (...names: (string | false | null | undefined)[]) => names.filter(Boolean).join(' ')
