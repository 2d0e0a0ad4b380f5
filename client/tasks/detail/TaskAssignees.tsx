import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/tasks/detail/copy.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { useAssignment } from '#client/tasks/detail/useAssignment.ts'
import { useWhyAlone } from '#client/tasks/shared/useWhyAlone.ts'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { normalizeEmail, normalizeEmails } from '#common/access/principals.ts'

/** Who works on the task. */
export function TaskAssignees() {
  const t = useText()
  const { user } = useAuth()
  const { task, capabilities, saveTaskPatch } = useTaskDetail()
  const { members, isLoading } = useMemberDirectory(task.workspace_id ?? undefined)
  const assigned = task.assignee_emails ?? []
  const own = normalizeEmail(user?.email)
  // Whoever works on a task may at least give it up.
  const mayLeave = capabilities.canCheckItems && normalizeEmails(assigned).includes(own)
  const assign = useAssignment()
  const whyAlone = useWhyAlone()
  async function toggle(email: string, isChosen: boolean) {
    const patch = await assign(task, email, isChosen)
    // Others may have been chosen meanwhile.
    if (patch) await saveTaskPatch(patch, { base: { ...task } })
  }
  return (
    <PeopleMultiPicker
      ariaLabel={t('Assignees')}
      members={members}
      loading={isLoading}
      selectedEmails={assigned}
      currentUserEmail={user?.email}
      whyAlone={whyAlone(task)}
      disabled={!capabilities.canEdit && !mayLeave}
      canSelect={capabilities.canEdit}
      protectedEmails={capabilities.canEdit ? [] : assigned.filter(email => normalizeEmail(email) !== own)}
      clearInMenu
      emptyLabel="–"
      showSelectedNames
      fitTrigger
      className="task-property-people"
      onClear={emails => void saveTaskPatch({ assignee_emails: assigned.filter(email => !emails.includes(email)) })}
      onToggle={(email, isChosen) => void toggle(email, isChosen)}
    />
  )
}
