import type { AutomationOption } from '#client/automations/shared/AutomationChoice.tsx'

/** The option that a rule means by this value: the one that has it, or else the one that has taken its place. */
export const findOption = (options: readonly AutomationOption[], value: string) =>
  options.find(option => String(option.value) === value) ?? options.find(({ replaces }) => replaces?.includes(value))
