import type { TriggerFilters } from '#common/automations/catalogue/events.ts'

/** What a filter says, if it says anything. */
export function filterValue(filters: TriggerFilters | null | undefined, name: string) {
  const value: unknown = filters?.[name as keyof TriggerFilters]
  return typeof value === 'string' ? value.trim() : ''
}
