import { readIds, usePreference } from '#client/core/device/usePreference.ts'

/** The conversations that the person has given a star. */
export function useFavorites() {
  const [favorites, change] = usePreference('ririda:favorite-conversations', readIds)
  return {
    isFavorite: (id: string) => favorites.includes(id),
    toggle: (id: string) => change(now => (now.includes(id) ? now.filter(other => other !== id) : [...now, id])),
  }
}
