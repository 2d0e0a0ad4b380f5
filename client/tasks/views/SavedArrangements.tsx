import { type SubmitEvent, useRef, useState } from 'react'
import { useSearchParams } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { ArrangementRow } from '#client/tasks/views/ArrangementRow.tsx'
import { useText } from '#client/tasks/views/copy.ts'
import { createView } from '#client/tasks/views/data.ts'
import type { ArrangedPlace } from '#client/tasks/views/openArrangements.ts'
import { useViewPreferences } from '#client/tasks/views/useViewPreferences.ts'
import { PlaceAccess } from '#client/ui/frame/PlaceAccess.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Switch } from '#client/ui/kit/Switch.tsx'
import type { RecordOf } from '#common/core/records.ts'
import {
  isArrangementOf,
  stripPersonalViewKeys,
  type ViewType,
  viewPreferencesFromSavedView,
} from '#common/tasks/views/savedViews.ts'

const withoutView = (address: URLSearchParams) => new URLSearchParams([...address].filter(([name]) => name !== 'view'))

interface SavedArrangementsProps extends ArrangedPlace {
  onClose: () => void
}

/** Ways to look at some tasks that people keep for themselves and for each other. */
export default function SavedArrangements(props: SavedArrangementsProps) {
  return (
    <PlaceAccess workspaceId={props.workspaceId ?? getActiveWorkspaceId()}>
      <Arrangements {...props} />
    </PlaceAccess>
  )
}

function Arrangements({
  workspaceId,
  scope_type,
  scope_id,
  scopeKey,
  scope,
  view: shown,
  onClose,
}: SavedArrangementsProps) {
  const t = useText()
  const { language } = useLanguage()
  const { user } = useAuth()
  const { may } = useWorkspaceAccess()
  const [preferences, change] = useViewPreferences(scope, shown)
  const { records, isLoading, error } = useRecords(
    'View',
    { query: { scope_type, scope_id }, sort: 'name' },
    { isWhole: true },
  )
  const [address, setAddress] = useSearchParams()
  const input = useRef<HTMLInputElement>(null)
  const [name, setName] = useState('')
  const [isPrivate, setIsPrivate] = useState(true)
  const [isRunning, setIsRunning] = useState(false)
  const [hasFailed, setHasFailed] = useState(false)

  const { pinnedViewIds, favoriteViewIds } = preferences
  const rankOf = ({ id }: RecordOf<'View'>) =>
    (pinnedViewIds.includes(id) ? 0 : 2) + (favoriteViewIds.includes(id) ? 0 : 1)
  const views = records
    .filter(view => !view.archived_at && isArrangementOf(view, scopeKey))
    .toSorted((a, b) => rankOf(a) - rankOf(b) || a.name.localeCompare(b.name, language))
  /** One thing after another. Answers whether it has worked. */
  async function run(work: () => Promise<unknown>) {
    if (isRunning) return false
    setIsRunning(true)
    setHasFailed(false)
    const isDone = await work().then(
      () => true,
      () => false,
    )
    setHasFailed(!isDone)
    setIsRunning(false)
    return isDone
  }
  async function save(event: SubmitEvent) {
    event.preventDefault()
    if (!name.trim()) return
    const isSaved = await run(() =>
      createView({
        workspace_id: workspaceId ?? getActiveWorkspaceId(),
        scope_type,
        scope_id,
        name: name.trim(),
        type: shown?.type ?? (preferences.viewType.toUpperCase() as ViewType),
        is_private: isPrivate,
        config_json: {
          ...shown?.config_json,
          source_scope: scopeKey,
          preferences: stripPersonalViewKeys(preferences),
        },
      }),
    )
    if (!isSaved) return
    setName('')
    input.current?.focus() // the button has nothing more to do
  }

  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent className="md:w-[560px]">
        <DialogHeader>
          <DialogTitle>{t('Saved arrangements')}</DialogTitle>
          <DialogDescription>
            {t('Keep a reusable arrangement. Sharing it never grants access to the tasks inside.')}
          </DialogDescription>
        </DialogHeader>
        {may('create_views') && (
          <form onSubmit={event => void save(event)} className="mt-lg flex flex-col items-start gap-md">
            <FormField label={t('Arrangement name')} className="self-stretch">
              <Input
                ref={input}
                dir="auto"
                maxLength={120}
                value={name}
                onChange={event => setName(event.target.value)}
              />
            </FormField>
            <Switch checked={isPrivate} onCheckedChange={setIsPrivate}>
              {t('Limit access to invited people')}
            </Switch>
            <Button busy={isRunning} disabled={!name.trim()}>
              {t('Save as an arrangement')}
            </Button>
          </form>
        )}
        {(hasFailed || !!error) && (
          <Notice tone="danger" className="mt-lg">
            {hasFailed ? t('Changes were not saved. Please try again.') : t('Saved arrangements could not be loaded.')}
          </Notice>
        )}
        <ul className="mt-lg">
          {views.map(view => (
            <ArrangementRow
              key={view.id}
              view={view}
              isOwn={view.created_by.toLowerCase() === user?.email.toLowerCase()}
              preferences={preferences}
              onChange={change}
              onUse={() => {
                change(viewPreferencesFromSavedView(view))
                // Its own layout counts, and not the one that somebody is visiting.
                if (address.has('view')) setAddress(withoutView, { replace: true })
                onClose()
              }}
              isRunning={isRunning}
              run={run}
            />
          ))}
        </ul>
        {!views.length && !isLoading && !error && (
          <p className="text-muted">{t('Your saved arrangements will appear here.')}</p>
        )}
      </DialogContent>
    </Dialog>
  )
}
