import { RiridaApps } from '#client/ui/icons/RiridaApps.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { useText } from '#client/website/copy.ts'
import { EntryCard } from '#client/website/EntryCard.tsx'
import { Group } from '#client/website/fields/Group.tsx'
import { LocalizedField } from '#client/website/fields/LocalizedField.tsx'
import { PictureField } from '#client/website/fields/PictureField.tsx'
import { NewPageForm } from '#client/website/panels/NewPageForm.tsx'
import { ScenesGroup } from '#client/website/panels/ScenesGroup.tsx'
import { fieldsOf, noWords, useSiteEditing } from '#client/website/siteEditing.ts'
import { useAppChoices } from '#client/website/useAppChoices.ts'
import { isPageAddress, type LocalizedText, siteLimits, type WebsiteAppPage } from '#common/website/siteContent.ts'
import { startingSite } from '#common/website/startingSite.ts'

/** Apps of the product keep their page, even if it is hidden. */
const isOurs = ({ slug }: WebsiteAppPage) => startingSite.apps.some(app => app.slug === slug)

/** The pages about the single apps. */
export function AppsPanel() {
  const t = useText()
  const { content, update, editLang } = useSiteEditing()
  return (
    <SettingsPanel
      icon={RiridaApps}
      title={t('App pages')}
      description={t('Each app has a page of its own on the website.')}
    >
      {content.apps.map((app, at) => {
        const edit = (change: (app: WebsiteAppPage) => unknown) => update(site => change(site.apps[at]!))
        const title = `${app.title[editLang] || app.slug} · /product/${app.slug}`
        return (
          <EntryCard
            key={app.slug}
            title={title}
            shown={{ label: t('Publish app page'), ...fieldsOf(app, edit)('enabled') }}
            removeLabel={t('Remove app page')}
            remove={isOurs(app) ? undefined : () => update(site => site.apps.splice(at, 1))}
          >
            <AppFields app={app} edit={edit} />
          </EntryCard>
        )
      })}
      <NewAppPage />
    </SettingsPanel>
  )
}

interface AppFieldsProps {
  app: WebsiteAppPage
  edit: (change: (app: WebsiteAppPage) => unknown) => void
}

function AppFields({ app, edit }: AppFieldsProps) {
  const t = useText()
  const of = fieldsOf(app, edit)
  return (
    <>
      <LocalizedField label={t('App name')} {...of('title')} />
      <LocalizedField isLong label={t('Headline')} {...of('hero')} />
      <LocalizedField isLong label={t('Description')} {...of('short')} />
      <PictureField label={t('Screenshot name or HTTPS image URL')} {...of('screenshot')} />
      <Connections app={app} edit={edit} />
      {app.slug !== 'tasks' && <ScenesGroup app={app} edit={edit} />}
      <Texts
        title={t('First steps')}
        label={number => t('Step {0}', number)}
        addLabel={t('Add step')}
        removeLabel={t('Remove step')}
        most={siteLimits.gettingStarted}
        fresh={{ en: 'New step', fa: 'قدم جدید', tr: 'Yeni adım' }}
        {...of('gettingStarted')}
      />
      <Views app={app} edit={edit} />
      <Texts
        title={t('Features')}
        label={number => t('Feature {0}', number)}
        addLabel={t('Add feature')}
        removeLabel={t('Remove feature')}
        most={50}
        fresh={noWords()}
        {...of('bullets')}
      />
    </>
  )
}

function Connections({ app, edit }: AppFieldsProps) {
  const t = useText()
  const { content } = useSiteEditing()
  const choices = useAppChoices()
  const next = content.apps.find(
    ({ slug }) => slug !== app.slug && !app.connections.some(connection => connection.app === slug),
  )
  const body = {
    en: 'Keep the next step in your workspace.',
    fa: 'قدم بعدی را در محیط کاری خود ادامه دهید.',
    tr: 'Sonraki adımı çalışma alanınızda sürdürün.',
  }
  return (
    <Group title={t('Connected apps')}>
      {app.connections.map((connection, at) => {
        const of = fieldsOf(connection, change => edit(app => change(app.connections[at]!)))
        return (
          // oxlint-disable-next-line react/no-array-index-key -- two connections can lead to the same app
          <div key={at} className="flex flex-col gap-md">
            <ChoiceField label={t('Next app')} {...of('app')} options={choices(connection.app, app.slug)} />
            <LocalizedField isLong label={t('How the work continues')} {...of('body')} />
            <div>
              <Button
                type="button"
                variant="outline"
                size="sm"
                onClick={() => edit(app => app.connections.splice(at, 1))}
              >
                {t('Remove connection')}
              </Button>
            </div>
          </div>
        )
      })}
      {app.connections.length < siteLimits.connections && (
        <div>
          <Button
            type="button"
            variant="outline"
            size="sm"
            disabled={!next}
            onClick={() => next && edit(app => app.connections.push({ app: next.slug, body }))}
          >
            {t('Add connection')}
          </Button>
        </div>
      )}
    </Group>
  )
}

function Views({ app, edit }: AppFieldsProps) {
  const t = useText()
  const { editLang } = useSiteEditing()
  const add = () =>
    edit(app =>
      app.views.push({
        id: crypto.randomUUID(),
        title: noWords(),
        headline: noWords(),
        description: noWords(),
        screenshot: '',
      }),
    )
  return (
    <>
      {app.views.map((view, at) => {
        const of = fieldsOf(view, change => edit(app => change(app.views[at]!)))
        return (
          <Group key={view.id} title={view.title[editLang] || t('New view')}>
            <LocalizedField label={t('View name')} {...of('title')} />
            <LocalizedField label={t('View headline')} {...of('headline')} />
            <LocalizedField isLong label={t('When to use this view')} {...of('description')} />
            <PictureField label={t('Screenshot name or HTTPS image URL')} {...of('screenshot')} />
            <div>
              <Button type="button" variant="outline" size="sm" onClick={() => edit(app => app.views.splice(at, 1))}>
                {t('Remove view')}
              </Button>
            </div>
          </Group>
        )
      })}
      <div>
        <Button type="button" variant="outline" size="sm" onClick={add}>
          {t('Add view')}
        </Button>
      </div>
    </>
  )
}

interface TextsProps {
  title: string
  label: (number: number) => string
  addLabel: string
  removeLabel: string
  most: number
  /** What a new one says. */
  fresh: LocalizedText
  value: LocalizedText[]
  onChange: (value: LocalizedText[]) => void
}

/** A list of plain texts. */
function Texts({ title, label, addLabel, removeLabel, most, fresh, value, onChange }: TextsProps) {
  return (
    <Group title={title}>
      {value.map((text, at) => (
        // oxlint-disable-next-line react/no-array-index-key -- texts have nothing else that stays the same
        <div key={at} className="flex flex-col gap-sm">
          <LocalizedField isLong label={label(at + 1)} value={text} onChange={text => onChange(value.with(at, text))} />
          <div>
            <Button type="button" variant="outline" size="sm" onClick={() => onChange(value.toSpliced(at, 1))}>
              {removeLabel}
            </Button>
          </div>
        </div>
      ))}
      {value.length < most && (
        <div>
          <Button type="button" variant="outline" size="sm" onClick={() => onChange([...value, fresh])}>
            {addLabel}
          </Button>
        </div>
      )}
    </Group>
  )
}

function NewAppPage() {
  const t = useText()
  const { content, update } = useSiteEditing()
  return (
    <NewPageForm
      label={t('Address of a new app page')}
      addLabel={t('Add app page')}
      isFree={slug => isPageAddress(slug) && !content.apps.some(app => app.slug === slug)}
      add={slug =>
        update(site =>
          site.apps.push({
            slug,
            enabled: false,
            title: noWords(),
            hero: noWords(),
            short: noWords(),
            screenshot: '',
            connections: [],
            scenes: [],
            gettingStarted: [],
            views: [],
            bullets: [],
          }),
        )
      }
    />
  )
}
