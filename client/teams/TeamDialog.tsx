import { type SubmitEvent, useState } from 'react'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useText } from '#client/teams/copy.ts'
import { createTeam } from '#client/teams/data.ts'
import { TeamMemberPicker } from '#client/teams/TeamMemberPicker.tsx'
import { toast } from '#client/ui/feedback/toast.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'

/** Makes a team. It stays open, with all that was chosen, until the server has it. */
export function TeamDialog({ onClose }: { onClose: () => void }) {
  const t = useText()
  const { members } = useMemberDirectory()
  const [name, setName] = useState('')
  const [chosen, setChosen] = useState<string[]>([])
  const [leads, setLeads] = useState<string[]>([])
  const [problem, setProblem] = useState<unknown>()
  const [isSaving, setIsSaving] = useState(false)
  const leader_emails = leads.filter(email => chosen.includes(email))

  async function save(event: SubmitEvent) {
    event.preventDefault()
    if (isSaving || !name.trim()) return
    setIsSaving(true)
    setProblem(undefined)
    try {
      await createTeam({ name: name.trim(), member_emails: chosen, leader_emails })
      toast({ title: t('Team created') })
      onClose()
    } catch (error) {
      setProblem(error)
      setIsSaving(false)
    }
  }

  return (
    <Dialog open onOpenChange={isOpen => isOpen || isSaving || onClose()}>
      <DialogContent aria-describedby={undefined}>
        <form noValidate onSubmit={event => void save(event)}>
          <DialogHeader>
            <DialogTitle>{t('New team')}</DialogTitle>
          </DialogHeader>
          <div className="mt-md flex flex-col gap-lg">
            <FormField label={t('Team name')}>
              <Input
                // oxlint-disable-next-line jsx-a11y/no-autofocus -- a new team begins with its name
                autoFocus
                dir="auto"
                maxLength={100}
                value={name}
                onChange={event => setName(event.target.value)}
              />
            </FormField>
            <TeamMemberPicker members={members} selectedEmails={chosen} onChange={setChosen} disabled={isSaving} />
            {chosen.length > 0 && (
              <FormField label={t('Team Leads')}>
                <PeopleMultiPicker
                  fitTrigger
                  showSelectedNames
                  members={members.filter(({ email }) => chosen.includes(email))}
                  selectedEmails={leader_emails}
                  secondaryLabel={t('Selected members')}
                  emptyLabel={t('Nobody yet')}
                  ariaLabel={t('Team Leads')}
                  onToggle={(email, isIn) =>
                    setLeads(now => (isIn ? [...now, email] : now.filter(each => each !== email)))
                  }
                />
              </FormField>
            )}
            {!!problem && <Notice tone="danger">{localizeUiError(problem)}</Notice>}
          </div>
          <DialogFooter>
            <Button type="button" variant="ghost" disabled={isSaving} onClick={onClose}>
              {t('Cancel')}
            </Button>
            <Button busy={isSaving} disabled={!name.trim()}>
              {t('Create team')}
            </Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  )
}
