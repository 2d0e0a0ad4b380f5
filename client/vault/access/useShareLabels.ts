import { useText } from '#client/vault/access/copy.ts'

/** After so many days access can end by itself. 0: it does not. */
export const sharingEnds = [0, 1, 7, 30, 90] as const

const DAY_MS = 86_400_000
export const endIn = (days: number) => (days ? new Date(Date.now() + days * DAY_MS).toISOString() : null)

/** What levels and ends are called. */
export function useShareLabels() {
  const t = useText()
  return {
    levels: { VIEW: t('Can view'), EDIT: t('Can edit'), MANAGE: t('Can edit and share') },
    ends: (days: (typeof sharingEnds)[number]) =>
      days === 0 ? t('No end') : days === 1 ? t('1 day') : t('{0} days', days),
  }
}
