import { readIds, usePreference } from '#client/core/device/usePreference.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'

/** Tasks have a list for each workspace. */
export type FavoriteKind = 'pages' | 'conversations' | 'spaces' | `tasks:${string}`

/** What the person has given a star. Others who sign in on the device have their own. */
export function useFavorites(kind: FavoriteKind) {
  const [favorites, change] = usePreference(`ririda:favorite-${kind}:${getAccountId()}`, readIds)
  return {
    favorites,
    isFavorite: (id: string) => favorites.includes(id),
    toggleFavorite: (id: string) =>
      change(now => (now.includes(id) ? now.filter(other => other !== id) : [...now, id])),
  }
}
