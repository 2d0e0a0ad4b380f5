import { type SubmitEvent, useState } from 'react'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useText } from '#client/teams/copy.ts'
import { updateTeam } from '#client/teams/data.ts'
import { TeamMemberPicker } from '#client/teams/TeamMemberPicker.tsx'
import { toast } from '#client/ui/feedback/toast.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { RecordOf } from '#common/core/records.ts'

interface TeamPeopleDialogProps {
  team: RecordOf<'Team'>
  /** Whether it is about all who belong to the team, or about those who lead it. */
  asks: 'members' | 'leaders'
  onClose: () => void
}

/** Says who belongs to a team, or leads it. Only what changes here is sent: others may change the team meanwhile. */
export function TeamPeopleDialog({ team, asks, onClose }: TeamPeopleDialogProps) {
  const t = useText()
  const { members } = useMemberDirectory()
  const isAboutLeaders = asks === 'leaders'
  const [before] = useState(() => {
    const emails = (isAboutLeaders ? team.leader_emails : team.member_emails) ?? []
    // Whoever has left the workspace keeps their place for the day they come back.
    return emails.filter(email => members.some(member => member.email === email))
  })
  const [chosen, setChosen] = useState(before)
  const [problem, setProblem] = useState<unknown>()
  const [isSaving, setIsSaving] = useState(false)

  async function save(event: SubmitEvent) {
    event.preventDefault()
    if (isSaving) return
    setIsSaving(true)
    setProblem(undefined)
    const add = chosen.filter(email => !before.includes(email))
    const remove = before.filter(email => !chosen.includes(email))
    try {
      if (add.length || remove.length) {
        await updateTeam({ team_id: team.id, [asks]: { add, remove } })
        toast({ title: isAboutLeaders ? t('Team Leads updated') : t('Team updated') })
      }
      onClose()
    } catch (error) {
      setProblem(error)
      setIsSaving(false)
    }
  }

  return (
    <Dialog open onOpenChange={isOpen => isOpen || isSaving || onClose()}>
      <DialogContent>
        <form noValidate onSubmit={event => void save(event)}>
          <DialogHeader>
            <DialogTitle>{isAboutLeaders ? t('Team Leads') : t('Team members')}</DialogTitle>
            <DialogDescription>
              <bdi>{team.name}</bdi>
            </DialogDescription>
          </DialogHeader>
          <div className="mt-md flex flex-col gap-md">
            <TeamMemberPicker
              autoFocus // oxlint-disable-line jsx-a11y/no-autofocus -- nothing else is asked
              members={members}
              selectedEmails={chosen}
              onChange={setChosen}
              disabled={isSaving}
              selectedLabel={isAboutLeaders ? t('Team Leads') : undefined}
            />
            {!!problem && <Notice tone="danger">{localizeUiError(problem)}</Notice>}
          </div>
          <DialogFooter>
            <Button type="button" variant="ghost" disabled={isSaving} onClick={onClose}>
              {t('Cancel')}
            </Button>
            <Button busy={isSaving}>{t('Save')}</Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  )
}
