import { useState } from 'react'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { AppointDialog } from '#client/support/staff/AppointDialog.tsx'
import { useText } from '#client/support/staff/copy.ts'
import { changeStaffRole, listPlatformStaff, resendStaffWelcome } from '#client/support/staff/data.ts'
import { useRunner } from '#client/support/useRunner.ts'
import { useSupportAnswer } from '#client/support/useSupportAnswer.ts'
import { RiridaPeople } from '#client/ui/icons/RiridaPeople.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { operatorRoleLabels } from '#common/support/labels.ts'
import { type AppointedRole, appointedRoles, type PlatformPerson } from '#common/support/staff/people.ts'

const none = 'none'

/** Everybody who runs the platform with its owner, and what they do there. */
export function PlatformStaffPanel() {
  const t = useText()
  const { language } = useLanguage()
  const { confirm } = useAppDialogs()
  const [isAppointing, setIsAppointing] = useState(false)
  const { answer, error, reload } = useSupportAnswer(() => listPlatformStaff({ __fresh: true }))
  const { run, busy, error: problem } = useRunner(() => {})
  const nameOf = (role: AppointedRole) => pickLanguageText(language, ...operatorRoleLabels[role])

  async function change({ id, full_name, email }: PlatformPerson, value: string) {
    const role = appointedRoles.find(each => each === value) ?? null
    const isMeant =
      role ||
      (await confirm({
        title: t('Take {0} out of the staff?', full_name || email),
        description: t('They lose the console and all tickets at once. Their account stays.'),
        confirmLabel: t('Take out'),
        destructive: true,
      }))
    if (!isMeant) return
    await run(() => changeStaffRole({ id, role }))
    reload()
  }
  return (
    <SettingsPanel
      icon={RiridaPeople}
      title={t('Staff')}
      description={t('Each role opens its own part of the console. A change counts from the next click on.')}
      control={
        <Button variant="outline" onClick={() => setIsAppointing(true)}>
          <RiridaPlus size={16} />
          {t('Add somebody')}
        </Button>
      }
    >
      {!!(error ?? problem) && (
        <Notice tone="danger" onRetry={error ? reload : undefined}>
          {localizeUiError(error ?? problem)}
        </Notice>
      )}
      {!answer && !error && <ContentSkeleton variant="rows" compact />}
      {answer?.length === 0 && <p className="text-muted">{t('You run the platform alone.')}</p>}
      <ul>
        {answer?.map(person => (
          <li key={person.id} className="flex flex-wrap items-center gap-sm border-b border-grid py-sm">
            <PersonAvatar profile={person} size={28} />
            <div className="min-w-0 flex-1 basis-[180px]">
              <bdi className="block truncate font-medium">{person.full_name || person.email}</bdi>
              <bdi className="block truncate type-caption text-muted">{person.email}</bdi>
            </div>
            {person.isAwaited && (
              <Button
                size="sm"
                variant="ghost"
                disabled={busy}
                onClick={() => void run(() => resendStaffWelcome({ id: person.id }))}
              >
                {t('Send the mail again')}
              </Button>
            )}
            <Select value={person.role} disabled={busy} onValueChange={value => void change(person, value)}>
              <SelectTrigger aria-label={t('Role of {0}', person.full_name || person.email)} className="w-[160px]">
                <SelectValue />
              </SelectTrigger>
              <SelectContent>
                {appointedRoles.map(role => (
                  <SelectItem key={role} value={role}>
                    {nameOf(role)}
                  </SelectItem>
                ))}
                <SelectItem value={none}>{t('No role')}</SelectItem>
              </SelectContent>
            </Select>
          </li>
        ))}
      </ul>
      {isAppointing && <AppointDialog nameOf={nameOf} onAppointed={reload} onClose={() => setIsAppointing(false)} />}
    </SettingsPanel>
  )
}
