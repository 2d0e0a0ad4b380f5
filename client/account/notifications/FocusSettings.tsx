import { useEffect } from 'react'
import { useSearchParams } from 'react-router'
import { useText } from '#client/account/notifications/copy.ts'
import { FocusModeDialog } from '#client/focus/shared/FocusModeDialog.tsx'
import { openFocus } from '#client/focus/shared/openFocus.ts'
import { RiridaMoon } from '#client/ui/icons/RiridaMoon.ts'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'

/** Quiet for a while, whatever the settings say. Notifications of what has waited lead here. */
export function FocusSettings() {
  const t = useText()
  const [search, setSearch] = useSearchParams()
  const review = search.get('focus')
  useEffect(() => {
    if (!review) return
    openFocus({ review })
    setSearch(
      search => {
        search.delete('focus')
        return search
      },
      { replace: true },
    )
  }, [review, setSearch])
  return (
    <SettingsPanel
      icon={RiridaMoon}
      title={t('Focus mode')}
      description={t('Quiet for as long as you like, with the people and the work that may still reach you.')}
      control={<FocusModeDialog />}
    />
  )
}
