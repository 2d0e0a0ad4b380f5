import { readIds, usePreference } from '#client/core/device/usePreference.ts'

/** What the person has given a star. */
export function useFavorites(kind: 'pages' | 'conversations' | 'tasks') {
  const [favorites, change] = usePreference(`ririda:favorite-${kind}`, readIds)
  return {
    isFavorite: (id: string) => favorites.includes(id),
    toggleFavorite: (id: string) =>
      change(now => (now.includes(id) ? now.filter(other => other !== id) : [...now, id])),
  }
}
