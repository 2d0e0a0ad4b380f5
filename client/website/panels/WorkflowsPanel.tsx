import { RiridaRoute } from '#client/ui/icons/RiridaRoute.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { useText } from '#client/website/copy.ts'
import { EntryCard } from '#client/website/EntryCard.tsx'
import { Group } from '#client/website/fields/Group.tsx'
import { LocalizedField } from '#client/website/fields/LocalizedField.tsx'
import { fieldsOf, moveEarlier, noWords, useSiteEditing } from '#client/website/siteEditing.ts'
import { useAppChoices } from '#client/website/useAppChoices.ts'
import { type SiteContent, siteLimits, type TeamWorkflow } from '#common/website/siteContent.ts'

/** Begins with the task manager, which every team has. */
const newStep = ({ apps }: SiteContent): TeamWorkflow['steps'][number] => ({
  app: 'tasks',
  title: { en: 'Plan the work', fa: 'کار را برنامه‌ریزی کنید', tr: 'İşi planlayın' },
  body: { ...(apps.find(({ slug }) => slug === 'tasks')?.short ?? noWords()) },
})

/** How teams get something done, from app to app. */
export function WorkflowsPanel() {
  const t = useText()
  const { content, update, editLang } = useSiteEditing()
  const add = () =>
    update(site =>
      site.stories.push({
        id: crypto.randomUUID(),
        enabled: false,
        label: noWords(),
        title: noWords(),
        body: noWords(),
        outcome: noWords(),
        tone: 'purple',
        steps: [newStep(site)],
      }),
    )
  return (
    <SettingsPanel
      icon={RiridaRoute}
      title={t('Team workflows')}
      description={t('How a team gets something done with Ririda, step by step.')}
    >
      {content.stories.map((story, at) => {
        const edit = (change: (story: TeamWorkflow) => unknown) => update(site => change(site.stories[at]!))
        const of = fieldsOf(story, edit)
        return (
          <EntryCard
            key={story.id}
            title={story.label[editLang] || t('New workflow')}
            shown={{ label: t('Show this team workflow'), ...of('enabled') }}
            moveLabel={t('Move earlier')}
            moveEarlier={at ? () => update(site => moveEarlier(site.stories, at)) : undefined}
            removeLabel={t('Remove workflow')}
            remove={() => update(site => site.stories.splice(at, 1))}
          >
            <LocalizedField label={t('Team name')} {...of('label')} />
            <LocalizedField isLong label={t('Headline')} {...of('title')} />
            <LocalizedField isLong label={t('Introduction')} {...of('body')} />
            <LocalizedField isLong label={t('Outcome')} {...of('outcome')} />
            <ChoiceField
              label={t('Accent color')}
              {...of('tone')}
              options={[
                ['pink', t('Pink')],
                ['purple', t('Purple')],
                ['green', t('Green')],
                ['blue', t('Blue')],
              ]}
            />
            <Steps story={story} edit={edit} />
          </EntryCard>
        )
      })}
      <Button type="button" variant="outline" className="mt-lg" onClick={add}>
        {t('Add workflow')}
      </Button>
    </SettingsPanel>
  )
}

interface StepsProps {
  story: TeamWorkflow
  edit: (change: (story: TeamWorkflow) => unknown) => void
}

function Steps({ story, edit }: StepsProps) {
  const t = useText()
  const { content } = useSiteEditing()
  const { steps } = story
  const apps = useAppChoices()
  return (
    <>
      {steps.map((step, at) => {
        const of = fieldsOf(step, change => edit(story => change(story.steps[at]!)))
        return (
          // oxlint-disable-next-line react/no-array-index-key -- steps have nothing else that stays the same
          <Group key={at} title={t('Step {0}', at + 1)}>
            <ChoiceField label={t('App and screenshot')} {...of('app')} options={apps(step.app)} />
            <LocalizedField label={t('Step title')} {...of('title')} />
            <LocalizedField isLong label={t('Step description')} {...of('body')} />
            <div className="flex flex-wrap gap-sm">
              <Button
                type="button"
                variant="outline"
                size="sm"
                disabled={!at}
                onClick={() => edit(story => moveEarlier(story.steps, at))}
              >
                {t('Move earlier')}
              </Button>
              <Button
                type="button"
                variant="outline"
                size="sm"
                disabled={steps.length === 1}
                onClick={() => edit(story => story.steps.splice(at, 1))}
              >
                {t('Remove step')}
              </Button>
            </div>
          </Group>
        )
      })}
      {steps.length < siteLimits.steps && (
        <div>
          <Button
            type="button"
            variant="outline"
            size="sm"
            onClick={() => edit(story => story.steps.push(newStep(content)))}
          >
            {t('Add step')}
          </Button>
        </div>
      )}
    </>
  )
}
