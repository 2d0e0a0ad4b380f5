import { readIds, readPreference, usePreference, writePreference } from '#client/core/device/usePreference.ts'

const key = 'ririda:expanded-chat-sections'

export function useExpandedSections(id: string) {
  const [expanded, change] = usePreference(key, readIds)
  const isOpen = expanded.includes(id)
  return {
    isOpen,
    toggle: () => change(now => (now.includes(id) ? now.filter(other => other !== id) : [...now, id])),
  }
}

/** What was put into a section is to be seen there. */
export const expandSection = (id: string) => writePreference(key, [...new Set([...readPreference(key, readIds), id])])
