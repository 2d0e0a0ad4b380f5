import './Packs.css'
import { useState } from 'react'
import { useText } from '#client/automations/packs/copy.ts'
import { deleteAutomationPack, importAutomationPack, versionAutomationPack } from '#client/automations/packs/data.ts'
import { NewPack } from '#client/automations/packs/NewPack.tsx'
import type { PacksProps } from '#client/automations/packs/openPacks.ts'
import { PackCard } from '#client/automations/packs/PackCard.tsx'
import { Recommendations } from '#client/automations/packs/Recommendations.tsx'
import { useTeamNames } from '#client/automations/packs/useTeamNames.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import type { ToastOptions } from '#client/ui/feedback/toast.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { builtInAutomationPacks, PACK_TEAMS } from '#common/automations/packs/builtInAutomationPacks.ts'
import type { RecordOf } from '#common/core/records.ts'

export default function Packs({ rules, packs, mayManage, onChange, onClose }: PacksProps & { onClose: () => void }) {
  const t = useText()
  const { language } = useLanguage()
  const { confirm } = useAppDialogs()
  const teamName = useTeamNames()
  const [team, setTeam] = useState('')
  const [isNew, setIsNew] = useState(false)
  /** The one with which something is being done. */
  const [busy, setBusy] = useState('')
  /** As they are by now, since this dialog does not follow the page. */
  const [saved, setSaved] = useState(packs)
  const builtIn = builtInAutomationPacks(language)

  async function act(id: string, work: () => Promise<unknown>, outcomes: Parameters<typeof attempt>[1]) {
    if (busy) return false
    setBusy(id)
    const hasWorked = await attempt(work, outcomes)
    setBusy('')
    if (hasWorked) onChange()
    return hasWorked
  }

  function add(id: string, name: string) {
    const done: ToastOptions = {}
    const work = async () => {
      const { length } = (await importAutomationPack({ pack_id: id, language })).created
      done.title = length ? t('{0} imported', name) : t('{0} is here already', name)
      done.description = length
        ? t('{0} automation{1} added to this workspace.', length, length === 1 ? '' : 's')
        : t('All its automations are active.')
    }
    return act(id, work, { done, failed: t('Could not import automation pack') })
  }

  async function renew(pack: RecordOf<'AutomationPack'>) {
    let next = pack
    const hasWorked = await act(
      pack.id,
      async () => {
        next = await versionAutomationPack({ pack_id: pack.id })
      },
      { done: t('Automation pack version created'), failed: t('Could not version pack') },
    )
    if (hasWorked) setSaved(saved.map(other => (other.id === pack.id ? next : other)))
  }

  async function remove({ id, name }: RecordOf<'AutomationPack'>) {
    const isSure = await confirm({
      tone: 'danger',
      title: t('Delete pack'),
      emphasis: name,
      description: t('Automations that came from it stay as they are.'),
      confirmLabel: t('Delete'),
      cancelLabel: t('Cancel'),
    })
    const outcomes = { done: t('Automation pack deleted'), failed: t('Could not delete automation pack') }
    if (isSure && (await act(id, () => deleteAutomationPack({ pack_id: id }), outcomes)))
      setSaved(saved.filter(other => other.id !== id))
  }

  return (
    <Dialog open onOpenChange={isOpen => !isOpen && onClose()}>
      <DialogContent className="automation-packs">
        <DialogHeader>
          <DialogTitle>{t('Automation packs')}</DialogTitle>
          <DialogDescription>
            {t('Sets of automations that suit each other. They run as soon as they are added.')}
          </DialogDescription>
        </DialogHeader>
        {mayManage && (
          <Recommendations
            rules={rules}
            busy={busy}
            onAdd={id => {
              const pack = builtIn.find(pack => pack.id === id)
              if (pack) void add(id, pack.name)
            }}
          />
        )}
        <div className="flex flex-wrap gap-xs">
          {['', ...PACK_TEAMS].map(each => (
            <Chip key={each} aria-pressed={team === each} onClick={() => setTeam(each)}>
              {each ? teamName(each) : t('All teams')}
            </Chip>
          ))}
        </div>
        <ul>
          {builtIn
            .filter(pack => !team || pack.team === team)
            .map(pack => (
              <PackCard
                key={pack.id}
                {...pack}
                isBusy={busy === pack.id}
                isClosed={!mayManage || !!busy}
                onAdd={() => void add(pack.id, pack.name)}
              />
            ))}
        </ul>
        <SectionHeader
          title={t('Packs of this workspace')}
          action={
            mayManage &&
            rules.length > 0 && (
              <Button size="sm" variant="secondary" onClick={() => setIsNew(true)}>
                {t('New pack')}
              </Button>
            )
          }
        />
        {!saved.length && <p className="text-muted">{t('Keep automations together here, to add them again later.')}</p>}
        <ul>
          {saved.map(pack => (
            <PackCard
              key={pack.id}
              {...pack}
              isBusy={busy === pack.id}
              isClosed={!mayManage || !!busy}
              onAdd={() => void add(pack.id, pack.name)}
              onRenew={() => void renew(pack)}
              onRemove={() => void remove(pack)}
            />
          ))}
        </ul>
        {isNew && (
          <NewPack
            rules={rules}
            onSaved={pack => {
              setSaved([...saved, pack])
              onChange()
            }}
            onClose={() => setIsNew(false)}
          />
        )}
      </DialogContent>
    </Dialog>
  )
}
