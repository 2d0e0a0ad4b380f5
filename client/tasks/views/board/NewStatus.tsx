import { type SubmitEvent, useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useText } from '#client/tasks/views/board/copy.ts'
import { saveStatusScope } from '#client/tasks/workflows/saveStatusScope.ts'
import {
  applyDraft,
  findNamesake,
  normalizeStatusRows,
  statusesInScope,
  uniqueStatusValue,
} from '#client/tasks/workflows/statusRows.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { statusKey } from '#common/tasks/statusVocabulary.ts'

interface NewStatusProps {
  list: RecordOf<'List'>
  /** Those that tasks have, whether the list knows them or not. */
  taken: readonly string[]
}

/** Gives a list one more status. */
export function NewStatus({ list, taken }: NewStatusProps) {
  const t = useText()
  const { record: space } = useRecord('Space', list.space_id)
  const [name, setName] = useState('')
  const [isSaving, setIsSaving] = useState(false)
  const [problem, setProblem] = useState<unknown>()
  if (!space) return null

  async function add(event: SubmitEvent) {
    event.preventDefault()
    const wanted = name.trim()
    if (!statusKey(wanted) || isSaving || !space) return
    setIsSaving(true)
    setProblem(undefined)
    const scope = { type: 'list', id: list.id, space_id: space.id } as const
    const rows = normalizeStatusRows(statusesInScope(space, scope))
    const shows = t('Its column shows as soon as a task has this status. Drag a card to put it there.')
    const known = findNamesake(rows, { name: wanted })
    if (known) {
      setIsSaving(false)
      return toast({ title: t('“{0}” is there already', wanted), description: shows })
    }
    const value = uniqueStatusValue(wanted, [...rows, ...taken.map(value => ({ value: statusKey(value) }))])
    try {
      const status = { value, name: wanted, group: 'active', color: '#3b82f6' } as const
      await saveStatusScope(scope, applyDraft(rows, status), { base: space })
      setName('')
      toast({ title: t('“{0}” was added', wanted), description: shows })
    } catch (error) {
      setProblem(error)
    }
    setIsSaving(false)
  }
  return (
    <section className="board-column board-new" aria-label={t('New Status')}>
      <h2>{t('New Status')}</h2>
      <form onSubmit={event => void add(event)} className="grid gap-sm">
        <Input
          dir="auto"
          aria-label={t('New Status')}
          placeholder={t('Column name...')}
          value={name}
          onChange={event => setName(event.target.value)}
        />
        <Button variant="secondary" busy={isSaving} disabled={!name.trim()}>
          {t('Add Column')}
        </Button>
      </form>
      {!!problem && (
        <Notice tone="danger">
          <b>{t('Status was not created')}</b> {localizeUiError(problem)}
        </Notice>
      )}
    </section>
  )
}
