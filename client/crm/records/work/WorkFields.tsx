/*
 * Holds the fields that the forms for new work share. Each reads its value from the draft and
 * writes it back with update, so none keeps a state of its own. TaskFields puts together what a
 * task needs, while the fields for title, people and description are also used singly for
 * meetings.
 */
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/records/work/copy.ts'
import type { useNewWork } from '#client/crm/records/work/useNewWork.tsx'
import { TaskListField } from '#client/tasks/shared/TaskListField.tsx'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { describeTaskPriority } from '#common/tasks/priorities.ts'

interface WorkProps {
  /**
   * What useNewWork returns, made once by the form and handed down, so that the fields and the
   * save button see the same draft.
   */
  work: ReturnType<typeof useNewWork>
}

/** What people say of a task that belongs to a record, in two columns. */
export function TaskFields({ work: { draft, list, priorities, priority } }: WorkProps) {
  const t = useText()
  const { language } = useLanguage()
  const { fields, update } = draft
  // The list and the priority are those that useNewWork has found, not the raw values of the
  // draft. An archived list thus shows as none, and a priority that the list does not have shows
  // as "No priority".
  return (
    <>
      <TitleField label={t('Task title')} draft={draft} />
      <TaskListField
        className="md:col-span-2"
        label={t('Destination list')}
        hint={t(
          'Task access follows the destination’s permissions. Private customer notes and messages are not copied into the task.',
        )}
        list={list}
        onChange={list_id => update('list_id', list_id)}
      />
      <PeopleField label={t('Assignees')} draft={draft} />
      <ChoiceField
        label={t('Priority')}
        placeholder={t('No priority')}
        value={priority}
        onChange={value => update('priority', value)}
        options={priorities.map(
          ({ value }) => [value, describeTaskPriority(value, language, priorities).label] as const,
        )}
      />
      <DayField label={t('Due date')} value={fields.due_date} onChange={day => update('due_date', day)} />
      <DescriptionField label={t('Description to share')} draft={draft} />
    </>
  )
}

/**
 * The draft is enough for these, so a meeting can use them without anything about lists or
 * priorities.
 */
type FieldProps = { label: string } & Pick<WorkProps['work'], 'draft'>

/**
 * Takes up to 300 characters. Blanks alone are no title: useNewWork trims it before it allows
 * saving. The writing direction follows what is typed, whatever the language of the page.
 */
export const TitleField = ({ label, draft: { fields, update } }: FieldProps) => (
  <FormField label={label} className="md:col-span-2">
    <Input dir="auto" maxLength={300} value={fields.title} onChange={event => update('title', event.target.value)} />
  </FormField>
)

/**
 * Takes up to 8000 characters, and may stay empty. Blanks at both ends are kept while typing and
 * go only when toNewWork trims them.
 */
export const DescriptionField = ({ label, draft: { fields, update } }: FieldProps) => (
  <FormField label={label} className="md:col-span-2">
    <Textarea
      dir="auto"
      rows={4}
      maxLength={8000}
      value={fields.description}
      onChange={event => update('description', event.target.value)}
    />
  </FormField>
)

/** Who is to do it, or to come. Whoever invites others comes anyway. */
export function PeopleField({ label, draft: { fields, update } }: FieldProps) {
  const t = useText()
  const { user } = useAuth()
  const { members, isLoading } = useMemberDirectory()
  // People are kept as email addresses, and these are also what they are compared by.
  const { people, kind } = fields
  // Only a meeting leaves the person themselves out of the choice; a task can be assigned to
  // oneself. Toggling hands over a new array: with a and b chosen, taking out a gives just b.
  return (
    <FormField label={label} className="md:col-span-2">
      <PeopleMultiPicker
        ariaLabel={label}
        members={kind === 'Meeting' ? members.filter(({ email }) => email !== user?.email) : members}
        loading={isLoading}
        selectedEmails={people}
        currentUserEmail={user?.email}
        emptyLabel={t('Choose people')}
        onToggle={(email, isSelected) =>
          update('people', isSelected ? [...people, email] : people.filter(each => each !== email))
        }
        onClear={() => update('people', [])}
        clearInMenu
        showSelectedNames
        fitTrigger
      />
    </FormField>
  )
}
