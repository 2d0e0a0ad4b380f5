import type { ReactNode } from 'react'
import { useText } from '#client/ui/feedback/copy.ts'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'

/** `confirmRemoval('Profile picture')` asks before something goes away, and answers whether it may. */
export function useRemovalConfirmation() {
  const t = useText()
  const { confirm } = useAppDialogs()
  return {
    confirmRemoval: (name?: string, description?: ReactNode) =>
      confirm({
        title: t('Are you sure you want to remove “{0}”?', name?.trim() || t('this item')),
        description,
        confirmLabel: t('Remove'),
        cancelLabel: t('Cancel'),
        tone: 'danger',
      }),
  }
}
