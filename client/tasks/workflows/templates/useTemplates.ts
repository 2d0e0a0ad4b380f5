import { useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { entities } from '#client/core/data/entities.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useShellContext } from '#client/shell/shared/ShellContext.ts'
import { useText } from '#client/tasks/workflows/copy.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import type { RecordOf } from '#common/core/records.ts'

export interface Template<Item> {
  id: string
  name: string
  items: Item[]
  isBuiltIn?: boolean
}

/** What the questions about one kind of templates say. */
interface TemplateWords {
  save: string
  /** For whom a new one is. */
  saveNote?: string
  /** Asked instead of `save` when one only gets another name. */
  rename?: { title: string; description: string }
  saved: (name: string) => string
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
  /** What was made of a template is applied without changing the template. */
  keepsEdited?: boolean
}

export type Templates<Item> = ReturnType<typeof useTemplates<Item>>

/** The templates for what somebody is editing: those of the product, and those that people of the workspace have saved. */
export function useTemplates<Item>(items: readonly Item[], options: TemplateOptions<Item>) {
  const { kind, builtIn, signatureOf, words, keepsEdited } = options
  const t = useText()
  const { confirm, prompt } = useAppDialogs()
  const workspaces = useShellContext()?.workspaces ?? []
  const current = getActiveWorkspaceId() ?? undefined
  const canSave = useWorkspaceAccess().canManageSpaces
  const { records } = useRecords('WorkflowTemplate', { query: { kind }, sort: 'name' })
  const [chosenId, setChosenId] = useState('')

  const saved = records.map(({ id, name, items }) => ({ id, name, items: items as Item[] }))
  const all: Template<Item>[] = [...builtIn, ...saved]
  const isLike = (template: Template<Item>, items: readonly Item[]) =>
    signatureOf(template.items) === signatureOf(items)
  const chosen = all.find(({ id }) => id === chosenId)
  const selected = chosen ?? all.find(template => isLike(template, items))

  /** Under the name and in the place of a template, or as a new one. Answers whether it was saved. */
  async function write(items: readonly Item[], name: string, target?: Template<Item>, workspace_id = current) {
    const draft = { kind, name, items: [...items] as object[] }
    const work = async () => {
      const { WorkflowTemplate } = entities
      const { id } = await (target
        ? WorkflowTemplate.update(target.id, draft)
        : WorkflowTemplate.create({ ...draft, workspace_id }))
      if (workspace_id === current) setChosenId(id)
    }
    return attempt(work, { failed: t('The template could not be saved.'), done: words.saved(name) })
  }

  async function askName(earlier?: string) {
    const about = (earlier && words.rename) || { title: words.save, description: words.saveNote }
    const name = await prompt({
      ...about,
      placeholder: t('Template name'),
      defaultValue: earlier,
      confirmLabel: earlier ? t('Rename template') : t('Save template'),
      cancelLabel: t('Cancel'),
    })
    return (name || '').trim()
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
    selected,
    isEdited: !!selected && !isLike(selected, items),
    canSave,
    /** Null for what is no template. */
    choose: (template: Template<Item> | null) => setChosenId(template?.id ?? ''),

    async saveAsNew() {
      const name = await askName()
      const workspace = name && (await askWorkspace())
      if (workspace) await write(items, name, undefined, workspace)
    },
    update: (target: Template<Item>) => write(items, target.name, target),
    async rename(target: Template<Item>) {
      const name = await askName(target.name)
      if (name) await write(target.items, name, target)
    },
    async remove({ id, name }: Template<Item>) {
      const isSure = await confirm({
        tone: 'danger',
        title: words.remove,
        description: words.removeNote(name),
        confirmLabel: t('Delete template'),
        cancelLabel: t('Cancel'),
      })
      if (isSure)
        await attempt(() => entities.WorkflowTemplate.delete(id), { failed: t('The template could not be deleted.') })
    },

    /** Asks what is to become of the templates before these are applied. False: the person goes back to editing. */
    async settle(next: readonly Item[]) {
      if (all.some(template => isLike(template, next))) return true
      if (!chosen || !canSave || keepsEdited)
        return confirm({
          title: t('Apply without saving a template?'),
          description: words.applyUnsaved,
          confirmLabel: t('Apply changes'),
          cancelLabel: t('Go back'),
        })
      const question = { ...words.applyEdited(chosen), confirmLabel: t('Save & apply'), cancelLabel: t('Cancel') }
      return (await confirm(question)) && write(next, chosen.name, chosen.isBuiltIn ? undefined : chosen)
    },
  }
}
