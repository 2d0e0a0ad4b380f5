import './Packs.css'
import { useState } from 'react'
import { listAutomationAudits } from '#client/automations/overview/data.ts'
import { useText } from '#client/automations/packs/copy.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { mentions } from '#common/core/words.ts'

/** What people have done with the rules of the workspace, also with those that are gone. */
export default function Audits({ onClose }: { onClose: () => void }) {
  const t = useText()
  const { formatDate } = useDates()
  const { everybody } = useMemberDirectory()
  const { answer, error, reload } = useAnswer(() => listAutomationAudits({ __fresh: true }))
  const [search, setSearch] = useState('')
  const nameOf = (email: string) => personName(findProfiles(everybody, [email])[0]!)
  const words = {
    created: t('created it'),
    edited: t('changed it'),
    paused: t('paused it'),
    resumed: t('let it run again'),
    approved: t('approved it'),
    rejected: t('rejected it'),
    transferred: t('handed it on'),
    deleted: t('deleted it'),
  }
  const found = answer?.items.filter(({ rule_name, created_by, detail }) =>
    mentions([rule_name, nameOf(created_by), detail ?? ''], search),
  )
  return (
    <Dialog open onOpenChange={isOpen => !isOpen && onClose()}>
      <DialogContent className="gap-md">
        <DialogHeader>
          <DialogTitle>{t('Audit history')}</DialogTitle>
        </DialogHeader>
        {!answer && <UnreadRecords error={(error as Error | undefined) ?? null} reload={reload} />}
        {!!answer?.items.length && (
          <RiridaSearchInput
            value={search}
            aria-label={t('Search the history')}
            placeholder={t('Search the history')}
            onChange={event => setSearch(event.target.value)}
          />
        )}
        {found && !found.length && <p className="text-muted">{t('Nothing found')}</p>}
        <ul className="automation-audits">
          {found?.map(({ id, rule_name, created_by, created_date, action, detail }) => (
            <li key={id}>
              <bdi>{rule_name}</bdi>
              <small>
                <bdi>{nameOf(created_by)}</bdi> {words[action]}
                {detail && <bdi> → {nameOf(detail)}</bdi>}
              </small>
              <time dateTime={created_date}>
                {formatDate(created_date, { dateStyle: 'medium', timeStyle: 'short' })}
              </time>
            </li>
          ))}
        </ul>
      </DialogContent>
    </Dialog>
  )
}
