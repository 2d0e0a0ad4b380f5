import type { SubmitEvent } from 'react'
import { useText } from '#client/assistant/settings/copy.ts'
import { assistantScopeOptions } from '#client/assistant/settings/data.ts'
import { Memories } from '#client/assistant/settings/Memories.tsx'
import { useAssistantSettings } from '#client/assistant/settings/useAssistantSettings.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { requestErrorText } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { ACTION_CATEGORIES } from '#common/assistant/actionCategories.ts'

const categoryNames = {
  tasks: 'Tasks and comments',
  messages: 'Messages',
  meetings: 'Meetings and attendance',
  documents: 'Documents and forms',
  automations: 'Automations',
  personal: 'Reminders and personal requests',
} as const

const withOrWithout = <Value,>(values: readonly Value[], value: Value, isIn: boolean) => [
  ...values.filter(each => each !== value),
  ...(isIn ? [value] : []),
]

/** What the assistant may read, do and keep in mind. It never reaches further than the person does. */
export function AiPermissionsPanel() {
  const t = useText()
  const { language } = useLanguage()
  const { settings, edit, save, ...form } = useAssistantSettings()
  const options = useAnswer(() => assistantScopeOptions({ workspace_id: getActiveWorkspaceId()! }))
  const loadError = form.loadError || (!options.answer && options.error)

  const { scopeMode, spaceIds, channelIds, includeUnscoped, crossWorkspace } = settings
  const { blockedActions, confirmationMode, memoryEnabled, learnMemory, shareBriefing } = settings
  const isLimited = scopeMode === 'selected'

  function submit(event: SubmitEvent) {
    event.preventDefault()
    void save({
      scopeMode,
      spaceIds,
      channelIds,
      includeUnscoped,
      crossWorkspace,
      memoryEnabled,
      learnMemory,
      shareBriefing,
      confirmationMode,
      blockedActions,
    })
  }
  function reload() {
    form.reload()
    options.reload()
  }

  const group = 'flex flex-col items-start gap-md'
  return (
    <>
      {loadError ? (
        <Notice tone="danger" onRetry={reload}>
          {t('Could not load AI permissions.')}
        </Notice>
      ) : !form.isLoaded || !options.answer ? (
        <WaitingRows className="h-row" />
      ) : (
        <form data-saved={form.isSaved || undefined} onSubmit={submit} className="flex flex-col gap-xl">
          <fieldset className={group}>
            <legend className="rd-label">{t('Information access')}</legend>
            <Checkbox
              checked={isLimited}
              onCheckedChange={isLimited => edit({ scopeMode: isLimited ? 'selected' : 'all' })}
            >
              {t('Limit Orlek to selected spaces and channels')}
            </Checkbox>
            <p className="text-muted">
              {t('Orlek always respects your account access. These settings do not change team roles.')}
            </p>
            {isLimited && (
              <>
                <div className="grid w-full gap-lg md:grid-cols-2">
                  <Places
                    label={t('Spaces')}
                    places={options.answer.spaces}
                    chosen={spaceIds}
                    onChoose={(id, isChosen) =>
                      edit(({ spaceIds }) => ({ spaceIds: withOrWithout(spaceIds, id, isChosen) }))
                    }
                  />
                  <Places
                    label={t('Channels')}
                    places={options.answer.channels}
                    chosen={channelIds}
                    onChoose={(id, isChosen) =>
                      edit(({ channelIds }) => ({ channelIds: withOrWithout(channelIds, id, isChosen) }))
                    }
                  />
                </div>
                <Checkbox checked={includeUnscoped} onCheckedChange={includeUnscoped => edit({ includeUnscoped })}>
                  {t('Include items outside spaces, such as personal tasks and standalone meetings')}
                </Checkbox>
                <p className="text-muted">
                  {t(
                    'With limited access, stored memories and earlier conversations are excluded from new answers, and other workspaces are excluded.',
                  )}
                </p>
              </>
            )}
            <Checkbox
              disabled={isLimited}
              checked={crossWorkspace && !isLimited}
              onCheckedChange={crossWorkspace => edit({ crossWorkspace })}
            >
              {t('Allow access to my other authorized workspaces')}
            </Checkbox>
          </fieldset>

          <fieldset className={group}>
            <legend className="rd-label">{t('Actions')}</legend>
            {ACTION_CATEGORIES.map(category => (
              <Checkbox
                key={category}
                checked={!blockedActions.includes(category)}
                onCheckedChange={isAllowed =>
                  edit(({ blockedActions }) => ({
                    blockedActions: withOrWithout(blockedActions, category, !isAllowed),
                  }))
                }
              >
                {t(categoryNames[category])}
              </Checkbox>
            ))}
            <ChoiceField
              className="w-full md:w-1/2"
              label={t('Action confirmation')}
              value={confirmationMode}
              onChange={confirmationMode => edit({ confirmationMode })}
              options={[
                ['review', t('Button or explicit text/voice approval')],
                ['click_only', t('On-screen button only')],
              ]}
            />
          </fieldset>

          <fieldset className={group}>
            <legend className="rd-label">{t('Memory and sharing')}</legend>
            <Checkbox
              disabled={isLimited}
              checked={memoryEnabled && !isLimited}
              onCheckedChange={memoryEnabled => edit({ memoryEnabled })}
            >
              {t('Use stored memory in my private assistant')}
            </Checkbox>
            <Checkbox
              disabled={isLimited}
              checked={learnMemory && !isLimited}
              onCheckedChange={learnMemory => edit({ learnMemory })}
            >
              {t('Remember useful preferences from conversations')}
            </Checkbox>
            <Checkbox checked={shareBriefing} onCheckedChange={shareBriefing => edit({ shareBriefing })}>
              {t('Use briefs I explicitly approve in meetings')}
            </Checkbox>
          </fieldset>

          {!!form.problem && (
            <Notice tone="danger">
              {requestErrorText(form.problem, language, t('Could not save AI permissions.'))}
            </Notice>
          )}
          <div className="flex flex-wrap items-center gap-md">
            <Button busy={form.isBusy}>{t('Save AI permissions')}</Button>
            {form.isSaved && <output>{t('AI permissions saved.')}</output>}
          </div>
        </form>
      )}
      <Memories />
    </>
  )
}

interface PlacesProps {
  label: string
  places: { id: string; name: string }[]
  chosen: string[]
  onChoose: (id: string, isChosen: boolean) => void
}

const Places = ({ label, places, chosen, onChoose }: PlacesProps) => {
  const t = useText()
  return (
    <fieldset className="min-w-0">
      <legend className="rd-label">{label}</legend>
      <div className="flex max-h-[240px] flex-col items-start gap-md overflow-y-auto py-md">
        {places.length === 0 && <p className="text-muted">{t('No accessible items.')}</p>}
        {places.map(({ id, name }) => (
          <Checkbox key={id} checked={chosen.includes(id)} onCheckedChange={isChosen => onChoose(id, isChosen)}>
            <bdi>{name}</bdi>
          </Checkbox>
        ))}
      </div>
    </fieldset>
  )
}
