/*
 * Lets a person correct a drafted task, then creates it from what the fields hold. Each editable
 * value is copied from the draft into its own state, while the list and the priority are worked
 * out again at each render from what was chosen and what the workspace offers now. Submitting
 * gathers these values and sends them through addWithFields to aiTaskConfirm; the dialog closes
 * itself once a task has come back. Checklist items and subtasks are shown for reading and go
 * along unchanged.
 */
import { type SubmitEvent, useState } from 'react'
import { useText } from '#client/assistant/conversation/copy.ts'
import type { AiDraftReview } from '#client/assistant/conversation/openAiDraft.ts'
import { aiTaskConfirm } from '#client/assistant/data.ts'
import { MentionInput } from '#client/chat/shared/composer/MentionInput.tsx'
import { useTaskPriorities } from '#client/core/tasks/useTaskPriorities.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useReadOnlyLists } from '#client/sharing/shared/useReadOnlyLists.ts'
import { showTaskCreatedToast } from '#client/tasks/shared/showTaskCreatedToast.tsx'
import { TaskListField } from '#client/tasks/shared/TaskListField.tsx'
import { useRequiredFields } from '#client/tasks/shared/useRequiredFields.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Progress } from '#client/ui/kit/Progress.tsx'
import { formatNumber } from '#common/core/text/numbers.ts'
import { parseInviteEmailList } from '#common/people/memberEmails.ts'
import { takesTasks } from '#common/spaces/takesTasks.ts'
import { describeTaskPriority, normalizePriorityValue } from '#common/tasks/priorities.ts'
import { uniqueTagNames } from '#common/tasks/taskTags.ts'

/** Below this the person chooses the list themselves. */
const SURE = 0.8
/** Menus have no item without a value. */
const NONE = 'none'
/**
 * Shown as the placeholder of the assignees field. It shows the form that field is prefilled in:
 * addresses with a comma and a space between them.
 */
const ASSIGNEES_EXAMPLE = 'ada@example.com, ben@example.com'

/** A task that the assistant has drafted. Nothing but its buttons closes this: what was corrected stays. */
export default function AiDraftTaskModal({
  workspaceId,
  draft,
  aiRequestLogId,
  sourceRef,
  onClose,
}: AiDraftReview & { onClose: () => void }) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { lists } = usePlaces(workspaceId)
  const readOnly = useReadOnlyLists(workspaceId)
  // The draft may leave these out. With the defaults, an empty confidence, checklist or subtasks
  // simply hides its section, and the request still carries arrays.
  const { confidence = {}, checklist = [], subtasks = [], suggestedTargetListId } = draft
  // The draft only seeds this state and the ones below, on the first render. A later change of the
  // draft prop would not overwrite what the person has typed.
  const [title, setTitle] = useState(draft.title ?? '')
  const [description, setDescription] = useState(draft.description ?? '')
  const [dueDate, setDueDate] = useState(draft.dueDate ?? '')
  // This holds the wish, not what is sent: the list decides below whether it has such a priority.
  const [wantedPriority, setPriority] = useState(normalizePriorityValue(draft.priority))
  // Tags are edited as one line of text and split again in create. A draft with the tags home and
  // work starts as "home, work".
  const [tags, setTags] = useState((draft.tags ?? []).join(', '))
  const [assignees, setAssignees] = useState((draft.assigneeHints ?? []).join(', '))
  // Only the id is state. The list itself is looked up below, so a suggestion that cannot be used
  // counts as no choice at all.
  const [listId, setListId] = useState(suggestedTargetListId ?? '')
  const [isBusy, setIsBusy] = useState(false)
  const [problem, setProblem] = useState<unknown>()

  // A list counts only while it is among the places, takes tasks and is not read-only. If any of
  // this stops being true while the dialog is open, list becomes undefined, which disables the
  // create button and makes create return early.
  const list = lists.find(each => each.id === listId && takesTasks(each) && !readOnly.includes(each.id))
  // The fields asked for depend on the chosen list, so this follows list and not the raw listId,
  // which may name a list that cannot be used.
  const addWithFields = useRequiredFields({ workspaceId, listId: list?.id })
  const priorities = useTaskPriorities({
    workspace_id: list?.workspace_id,
    list_id: list?.id,
    space_id: list?.space_id,
  })
  // Keeps the wanted priority only if the chosen list offers it. If "high" is wanted and the new
  // list has no such value, this is undefined and the menu shows NONE; going back to the first
  // list brings "high" back, because wantedPriority was not touched. Choosing NONE stores "none",
  // which likewise finds no match as long as no priority has that value.
  const priority = priorities.find(({ value }) => value === wantedPriority)?.value
  // Labels for the keys of confidence. A key that is not listed here is shown under its own raw
  // name. Shares are fractions: 0.8 fills the bar to 80 and reads as 80 percent.
  const guesses: Record<string, string> = {
    targetList: t('List'),
    dueDate: t('Due Date'),
    priority: t('Priority'),
    assignees: t('Assignees'),
  }
  // Decides only whether the notice appears. A suggestion without a confidence counts as 1, so it
  // is sure; 0.79 brings the notice up and 0.8 does not. Without a suggestion it always appears.
  const isListUnsure = !suggestedTargetListId || (confidence.targetList ?? 1) < SURE

  async function create(event: SubmitEvent) {
    // Without this the browser would submit the form itself and load a page.
    event.preventDefault()
    // The form is noValidate, so the browser does not enforce the required title; this line does.
    // It also stops a second submit while the first is under way, which would otherwise send the
    // draft twice.
    if (isBusy || !title.trim() || !list) return
    setIsBusy(true)
    // An earlier failure disappears as soon as a new attempt starts.
    setProblem(undefined)
    try {
      // Both the Latin and the Arabic comma separate tags. "home, work" is split into "home" and "
      // work", and uniqueTagNames gets the pieces with their spaces.
      const corrected = { title, description, dueDate, priority, tags: uniqueTagNames(tags.split(/[,،]/)) }
      // One title goes in, so only the first result is of interest. The request is made inside the
      // callback because it needs the fields that addWithFields hands over. They are spread last
      // and therefore win over a corrected value of the same name.
      const [made] = addWithFields([title], (_, fields) =>
        aiTaskConfirm({
          workspaceId,
          draft: { ...corrected, checklist, subtasks, ...fields },
          targetListId: list.id,
          assigneeEmails: parseInviteEmailList(assignees).map(({ email }) => email),
          sourceRef,
          aiRequestLogId,
        }),
      )
      // Awaited inside the try, so that a rejected request ends in the catch below and not as an
      // unhandled rejection.
      const task = await made
      // No task and no error leaves the dialog open with everything still filled in.
      if (task) {
        // The name comes from the list that was chosen here and replaces any list_name the task
        // brings along.
        showTaskCreatedToast({ ...task, list_name: list.name })
        onClose()
      }
    } catch (error) {
      // Kept as it was thrown; it is turned into words only when the notice is rendered, above the
      // buttons.
      setProblem(error)
    }
    // Reached after success, failure and a missing task alike. Without it the buttons would stay
    // blocked after a failure and nobody could try again.
    setIsBusy(false)
  }

  return (
    <Dialog open historyBack={false}>
      <DialogContent hideCloseButton onEscapeKeyDown={event => event.preventDefault()}>
        <form noValidate onSubmit={event => void create(event)}>
          <DialogHeader>
            <DialogTitle>{t('Review AI Draft Task')}</DialogTitle>
            <DialogDescription>{t('Edit details before creating')}</DialogDescription>
          </DialogHeader>
          <div className="mt-lg flex flex-col gap-lg">
            {isListUnsure && (
              <Notice>
                <b>{t('List required')}</b>
                <p>{t("AI couldn't confidently determine which list. Please select one.")}</p>
              </Notice>
            )}
            {Object.keys(confidence).length > 0 && (
              <section aria-label={t('AI Confidence')} className="orlek-confidence">
                <h3>{t('AI Confidence')}</h3>
                {Object.entries(confidence).map(([guess, share]) => (
                  <p key={guess}>
                    <span>{guesses[guess] ?? guess}:</span>
                    <Progress aria-label={guesses[guess] ?? guess} value={share * 100} />
                    <span>{formatNumber(share, language, { style: 'percent' })}</span>
                  </p>
                ))}
              </section>
            )}
            <FormField label={t('Title *')}>
              <Input
                required
                maxLength={500}
                dir="auto"
                value={title}
                onChange={event => setTitle(event.target.value)}
              />
            </FormField>
            <FormField label={t('Description')}>
              <MentionInput
                value={description}
                onChange={setDescription}
                workspaceId={workspaceId}
                rows={3}
                className="rd-field"
              />
            </FormField>
            <TaskListField label={t('List *')} list={list} onChange={setListId} />
            <div className="grid grid-cols-2 gap-lg">
              <DayField label={t('Due Date')} value={dueDate} onChange={setDueDate} />
              <ChoiceField
                label={t('Priority')}
                value={priority ?? NONE}
                onChange={setPriority}
                options={[
                  [NONE, describeTaskPriority(null, language).label],
                  ...priorities.map(({ value }): [string, string] => [
                    value,
                    describeTaskPriority(value, language, priorities).label,
                  ]),
                ]}
              />
            </div>
            <FormField label={t('Tags')}>
              <Input
                dir="auto"
                placeholder={t('comma, separated')}
                value={tags}
                onChange={event => setTags(event.target.value)}
              />
            </FormField>
            <FormField label={t('Assignees')}>
              <Input
                dir="ltr"
                placeholder={ASSIGNEES_EXAMPLE}
                value={assignees}
                onChange={event => setAssignees(event.target.value)}
              />
            </FormField>
            {checklist.length > 0 && (
              <section>
                <h3>{t('Checklist Items')}</h3>
                {checklist.map(({ text }, at) => (
                  <label key={at} className="flex items-center gap-sm">
                    <Checkbox checked={false} readOnly />
                    <bdi>{text}</bdi>
                  </label>
                ))}
              </section>
            )}
            {subtasks.length > 0 && (
              <section>
                <h3>{t('Subtasks')}</h3>
                <ul>
                  {subtasks.map(({ title, dueDate }, at) => (
                    <li key={at}>
                      <bdi>{title}</bdi> {dueDate && t('(Due: {0})', formatDate(dueDate))}
                    </li>
                  ))}
                </ul>
              </section>
            )}
            {!!problem && (
              <Notice tone="danger">
                <b>{t('Task creation failed')}</b>
                <p>{localizeUiError(problem)}</p>
                <p>{t('Please review the draft and try again.')}</p>
              </Notice>
            )}
          </div>
          <DialogFooter>
            <Button type="button" variant="ghost" disabled={isBusy} onClick={onClose}>
              {t('Cancel')}
            </Button>
            <Button busy={isBusy} disabled={!title.trim() || !list}>
              {t('Create Task')}
            </Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  )
}
