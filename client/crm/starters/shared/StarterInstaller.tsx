import { useState } from 'react'
import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/starters/copy.ts'
import { installStarter, previewStarter } from '#client/crm/starters/data.ts'
import { StarterPreview } from '#client/crm/starters/StarterPreview.tsx'
import { useStarterWords } from '#client/crm/starters/useStarterWords.ts'
import { SpaceNeeded } from '#client/forms/shared/SpaceNeeded.tsx'
import { useFormPlaces } from '#client/forms/shared/useFormPlaces.ts'
import { RiridaBriefcase } from '#client/ui/icons/RiridaBriefcase.ts'
import { RiridaFactory } from '#client/ui/icons/RiridaFactory.ts'
import { RiridaGraduation } from '#client/ui/icons/RiridaGraduation.ts'
import { RiridaStore } from '#client/ui/icons/RiridaStore.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceCards } from '#client/ui/kit/ChoiceCards.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'
import { bringIntoSight } from '#client/ui/viewport/bringIntoSight.ts'
import type { AnswerOf } from '#common/core/functions.ts'
import type { previewStarter as declared, StarterChoice } from '#common/crm/starters/functions.ts'
import {
  STARTER_COMPONENTS,
  STARTER_PACKS,
  type StarterComponent,
  starterPacks,
} from '#common/crm/starters/starterPacks.ts'

const icons = {
  B2B_SERVICES: RiridaBriefcase,
  RETAIL: RiridaStore,
  MANUFACTURING: RiridaFactory,
  EDUCATION: RiridaGraduation,
}

/** Chooses a trade and what to take over for it, shows what would come of that, and installs it. `isNext`: it is the first thing to do on its page. */
export function StarterInstaller({ isNext = true }: { isNext?: boolean }) {
  const t = useText()
  const { language } = useLanguage()
  const { say, componentName, contentOf } = useStarterWords()
  const { records: installed } = useRecords('CrmStarter')
  const [pack, setPack] = useState<StarterChoice['pack']>('B2B_SERVICES')
  const [components, setComponents] = useState<StarterComponent[]>(['pipeline', 'properties'])
  const choice = { pack, components, language }
  const { lacksSpace } = useFormPlaces()
  const key = JSON.stringify({ ...choice, lacksSpace })

  // What was looked at for another choice, or before there was a space for its form, counts no more.
  const [looked, setLooked] = useState<{ at: string; preview?: AnswerOf<typeof declared>; error?: unknown }>()
  const { preview, error } = looked?.at === key ? looked : {}
  const [isPreviewing, setIsPreviewing] = useState(false)
  const [done, setDone] = useState<StarterChoice & { formId?: string }>()
  const write = useGovernanceWrite('INDUSTRY_STARTER', '', () => setLooked(undefined))

  async function look() {
    setIsPreviewing(true)
    setDone(undefined)
    setLooked(undefined)
    try {
      setLooked({ at: key, preview: await previewStarter(choice) })
    } catch (reason) {
      setLooked({ at: key, error: reason })
    }
    setIsPreviewing(false)
  }
  async function install() {
    const saved = await write.run(
      installStarter,
      { ...choice, previewDigest: preview!.previewDigest },
      say(starterPacks[pack].title),
    )
    if (saved) setDone({ ...choice, formId: saved.made.form })
  }
  const isOff = write.isLocked || isPreviewing
  return (
    <div className="flex flex-col gap-xl">
      <GovernanceStatus write={write} />
      {done && (
        // Whoever has just installed it stands far below.
        <div ref={bringIntoSight}>
          <Notice tone="success">
            {t('“{0}” is installed. Change all of it as you like.', say(starterPacks[done.pack].title))}{' '}
            <span className="inline-flex flex-wrap gap-x-lg">
              {done.components.includes('form') && (
                <Link to={createPageUrl('FormBuilder', { formId: done.formId })}>
                  {t('Open the draft of the form')}
                </Link>
              )}
              {done.components.includes('rule') && (
                <Link to={createPageUrl('CRM', { section: 'automations' })}>{t('Switch on the workflow')}</Link>
              )}
            </span>
          </Notice>
        </div>
      )}
      <ChoiceCards
        label={t('Industry')}
        value={pack}
        onValueChange={setPack}
        disabled={isOff}
        options={STARTER_PACKS.map(value => ({
          value,
          title: say(starterPacks[value].title),
          description: say(starterPacks[value].description),
          icon: icons[value],
          visual: (
            <small>
              {installed.some(each => each.pack === value)
                ? t('Already installed; edits are retained')
                : t('Not installed')}
            </small>
          ),
        }))}
      />
      <fieldset disabled={isOff} className="flex flex-col gap-md">
        <legend className="type-h3">{t('Selected components')}</legend>
        {STARTER_COMPONENTS.map(component => (
          <Checkbox
            key={component}
            checked={components.includes(component)}
            onCheckedChange={isChosen =>
              setComponents(now => [...now.filter(each => each !== component), ...(isChosen ? [component] : [])])
            }
          >
            {componentName(component)}
            <span className="block type-caption text-muted">{contentOf(pack, component)}</span>
          </Checkbox>
        ))}
      </fieldset>
      {lacksSpace && components.includes('form') && <SpaceNeeded />}
      <ErrorNotice error={error} />
      <Button
        variant={isNext && !preview ? undefined : 'outline'}
        className="self-start"
        disabled={isOff || !components.length}
        onClick={() => void look()}
      >
        {isPreviewing ? t('Checking…') : t('Preview changes')}
      </Button>
      {preview && (
        <StarterPreview
          key={preview.previewDigest}
          pack={pack}
          changes={preview.changes}
          isBusy={write.isLocked}
          install={() => void install()}
        />
      )}
    </div>
  )
}
