import { useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { entities } from '#client/core/data/entities.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useText } from '#client/tasks/workflows/copy.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import type { RecordOf } from '#common/core/records.ts'
import * as functions from '#common/workflows/functions.ts'
import { templateKind } from '#common/workflows/templateKind.ts'

export interface Template<Item> {
  id: string
  name: string
  items: Item[]
  isBuiltIn?: boolean
  /** Of one that is stored, and so may change elsewhere. */
  revision?: string
  /** Nobody else sees it. */
  isOwn?: boolean
}

/** What the questions about one kind of templates say. */
interface TemplateWords {
  save: string
  /** For whom a new one is. */
  saveNote?: string
  /** Asked instead of `save` when one only gets another name. */
  rename?: { title: string; description: string }
  /** `workspace` is where everybody finds it now. */
  saved: (name: string, workspace: string) => string
  /** Where it is said in other words than for a new one. */
  updated?: (name: string) => string
  removed?: (name: string) => string
  remove: string
  removeNote: (name: string) => string
  /** Asked before an edited template is applied. */
  applyEdited: (template: Template<unknown>) => { title: string; description: string }
  /** Asked before what is no template is applied. */
  applyUnsaved: string
}

export interface TemplateOptions<Item> {
  kind: RecordOf<'WorkflowTemplate'>['kind']
  builtIn: Template<Item>[]
  /** Lists with the same signature are the same to people. */
  signatureOf: (items: readonly Item[]) => string
  words: TemplateWords
  /**
   * For the person's own list: they can keep templates for themselves, and what they make of one is applied without changing
   * it.
   */
  isPersonal?: boolean
}

const server = callable(functions, {
  updateWorkflowTemplate: {
    plan: ({ template_id: id, is_own, name, items, moves }) => {
      const entity = templateKind(is_own)
      return moves ? { entity, action: 'deleted', id } : { entity, action: 'updated', id, patch: { name, items } }
    },
  },
  deleteWorkflowTemplate: {
    plan: ({ template_id: id, is_own }) => ({ entity: templateKind(is_own), action: 'deleted', id }),
  },
})

export type Templates<Item> = ReturnType<typeof useTemplates<Item>>

/**
 * The templates for what somebody is editing: those of the product, and those that people of the workspace have saved.
 * `finishEditing` answers the items with what is still being typed, or nothing if they can't be stored so.
 */
export function useTemplates<Item>(
  items: readonly Item[],
  options: TemplateOptions<Item>,
  finishEditing: () => readonly Item[] | null,
) {
  const { kind, builtIn, signatureOf, words, isPersonal = false } = options
  const t = useText()
  const { confirm, prompt } = useAppDialogs()
  const workspaces = useShellContext()?.workspaces ?? []
  const current = getActiveWorkspaceId() ?? undefined
  const { canManageSpaces } = useWorkspaceAccess()
  const canSave = isPersonal || canManageSpaces
  const search = { query: { kind }, sort: 'name' } as const
  const { records, isLoading } = useRecords('WorkflowTemplate', search)
  const { records: own } = useRecords('PersonalWorkflowTemplate', isPersonal ? search : null)
  /** As it was when the person began with it. */
  const [begun, setBegun] = useState<Pick<Template<Item>, 'id' | 'revision'>>()

  const toTemplate = ({ id, name, items, record_revision: revision }: (typeof records)[number]) => ({
    id,
    name,
    items: items as Item[],
    revision,
  })
  const all: Template<Item>[] = [
    ...builtIn,
    ...own.map(template => ({ ...toTemplate(template), isOwn: true })),
    ...records.map(toTemplate),
  ]
  const isLike = (template: Template<Item>, items: readonly Item[]) =>
    signatureOf(template.items) === signatureOf(items)
  const chosen = all.find(({ id }) => id === begun?.id)
  const selected = chosen ?? all.find(template => isLike(template, items))

  const seenOf = ({ id, isOwn, revision = '' }: Template<Item>) => ({
    template_id: id,
    is_own: isOwn,
    revision: (begun?.id === id && begun.revision) || revision,
  })
  const drop = (template: Template<Item>) => server.deleteWorkflowTemplate(seenOf(template))

  /** In the place of a template, or as a new one. Answers whether it was saved. */
  async function write(
    items: readonly Item[],
    { name, isOwn = false }: Pick<Template<Item>, 'name' | 'isOwn'>,
    target?: Template<Item>,
    workspace_id = current,
  ) {
    const draft = { kind, name, items: [...items] as object[] }
    const work = async () => {
      const moves = !!target?.isOwn !== isOwn
      const { id, record_revision: revision } = await (target
        ? server.updateWorkflowTemplate({ ...seenOf(target), name, items: draft.items, ...(moves && { moves }) })
        : entities[templateKind(isOwn)].create({ ...draft, workspace_id }))
      if (workspace_id === current) setBegun({ id, revision })
    }
    const keeper = workspaces.find(({ id }) => id === workspace_id)?.name || t('the selected workspace')
    const say = (target && words.updated) || words.saved
    return attempt(work, {
      failed: target ? t('The template could not be updated.') : t('The template could not be saved.'),
      done: isOwn ? t('Template saved.') : say(name, keeper),
    })
  }

  /** Nothing if the person gives up. */
  async function askName(earlier?: Template<Item>) {
    const about = (earlier && words.rename) || { title: words.save, description: words.saveNote }
    const options = {
      ...about,
      placeholder: t('Template name'),
      defaultValue: earlier?.name,
      confirmLabel: earlier ? t('Rename template') : t('Save template'),
      cancelLabel: t('Cancel'),
    }
    if (!isPersonal) {
      const name = ((await prompt(options)) || '').trim()
      return name ? { name } : undefined
    }
    const checkbox = {
      label: t('Personal'),
      description: canManageSpaces
        ? t(
            'When checked, only you can use this template in your Personal List. Uncheck to share it with this workspace.',
          )
        : t('A personal template is available only in your Personal List.'),
      checked: !canManageSpaces || (earlier?.isOwn ?? true),
      disabled: !canManageSpaces,
    }
    const answer = await prompt({ ...options, description: undefined, checkbox })
    return answer && answer.value.trim() ? { name: answer.value.trim(), isOwn: answer.checked } : undefined
  }

  /** In which workspace a new template is kept. Empty if the person gives up. */
  const askWorkspace = async () =>
    workspaces.length < 2
      ? current
      : prompt({
          title: t('Choose template workspace'),
          description: t('Choose the workspace library where this reusable template will be saved.'),
          inputLabel: t('Workspace'),
          inputType: 'select',
          defaultValue: current,
          options: workspaces.map(({ id, name }) => ({ value: id, label: name })),
          confirmLabel: t('Save template'),
          cancelLabel: t('Cancel'),
        })

  return {
    all,
    isLoading,
    selected,
    isEdited: !!selected && !isLike(selected, items),
    canSave,
    canChange: ({ isBuiltIn, isOwn }: Template<Item>) => !isBuiltIn && (isOwn || canManageSpaces),
    /** Null for what is no template. */
    choose: (template: Template<Item> | null) => setBegun(template ?? undefined),

    async saveAsNew() {
      const finished = finishEditing()
      const answer = finished && (await askName())
      const workspace = answer && (isPersonal ? current : await askWorkspace())
      if (workspace) await write(finished, answer, undefined, workspace)
    },
    async update(target: Template<Item>) {
      const finished = finishEditing()
      if (finished) await write(finished, target, target)
    },
    async rename(target: Template<Item>) {
      const finished = finishEditing()
      const answer = finished && (await askName(target))
      if (answer) await write(finished, answer, target)
    },
    async remove(template: Template<Item>) {
      const { name } = template
      const isSure = await confirm({
        tone: 'danger',
        title: words.remove,
        description: words.removeNote(name),
        confirmLabel: t('Delete template'),
        cancelLabel: t('Cancel'),
      })
      if (isSure)
        await attempt(() => drop(template), {
          failed: t('The template could not be deleted.'),
          done: words.removed?.(name),
        })
    },

    /** Asks what is to become of the templates before these are applied. False: the person goes back to editing. */
    async settle(next: readonly Item[]) {
      if (all.some(template => isLike(template, next))) return true
      if (!chosen || !canSave || isPersonal)
        return confirm({
          title: t('Apply without saving a template?'),
          description: words.applyUnsaved,
          confirmLabel: t('Apply changes'),
          cancelLabel: t('Go back'),
        })
      const question = { ...words.applyEdited(chosen), confirmLabel: t('Save & apply'), cancelLabel: t('Cancel') }
      return (await confirm(question)) && write(next, chosen, chosen.isBuiltIn ? undefined : chosen)
    },
  }
}
