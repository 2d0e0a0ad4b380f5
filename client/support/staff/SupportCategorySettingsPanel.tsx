import { useState } from 'react'
import { useText } from '#client/support/staff/copy.ts'
import { retireSupportCategory } from '#client/support/staff/data.ts'
import { NewCategoryDialog } from '#client/support/staff/NewCategoryDialog.tsx'
import { useCodeLabel } from '#client/support/useCodeLabel.ts'
import { useRunner } from '#client/support/useRunner.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaTag } from '#client/ui/icons/RiridaTag.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { PROTECTED_SUPPORT_CATEGORIES, type SupportCategoryDefinition } from '#common/support/categories.ts'
import type { SupportCategorySettings } from '#common/support/settings.ts'

interface SupportCategorySettingsPanelProps {
  settings: SupportCategorySettings
  onSaved: (settings: SupportCategorySettings) => void
}

/** What customers can ask about. */
export function SupportCategorySettingsPanel({ settings, onSaved }: SupportCategorySettingsPanelProps) {
  const t = useText()
  const { categoryName } = useCodeLabel()
  const { confirm } = useAppDialogs()
  const [isCreating, setIsCreating] = useState(false)
  const { run, busy, error } = useRunner(() => {})
  const { items, revision } = settings

  async function toggle({ id: category, retired }: SupportCategoryDefinition) {
    const label = retired ? t('Restore category') : t('Retire category')
    const isMeant = await confirm({
      title: label,
      description: retired
        ? t('Customers can select this category for new tickets again.')
        : t('Existing tickets stay in their current list. Customers cannot use this category for new tickets.'),
      confirmLabel: label,
    })
    if (isMeant) await run(async () => onSaved(await retireSupportCategory({ category, retired: !retired, revision })))
  }
  return (
    <SettingsPanel
      icon={RiridaTag}
      title={t('Support categories')}
      description={t('What customers can ask about.')}
      control={
        <Button variant="outline" disabled={busy} onClick={() => setIsCreating(true)}>
          <RiridaPlus size={16} />
          {t('Create category')}
        </Button>
      }
    >
      <ErrorNotice error={error} />
      <ul>
        {items.map(item => (
          <li key={item.id} className="flex min-h-[36px] items-center gap-sm border-b border-grid">
            <bdi className="min-w-0 flex-1 truncate">{categoryName(item.id, items)}</bdi>
            {item.retired && <Badge variant="secondary">{t('Retired')}</Badge>}
            {!PROTECTED_SUPPORT_CATEGORIES.includes(item.id) && (
              <Button size="sm" variant="ghost" disabled={busy} onClick={() => void toggle(item)}>
                {item.retired ? t('Restore') : t('Retire')}
              </Button>
            )}
          </li>
        ))}
      </ul>
      {isCreating && <NewCategoryDialog revision={revision} onSaved={onSaved} onClose={() => setIsCreating(false)} />}
    </SettingsPanel>
  )
}
