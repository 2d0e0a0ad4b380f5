import { RiridaCompass } from '#client/ui/icons/RiridaCompass.ts'
import { RiridaEye } from '#client/ui/icons/RiridaEye.ts'
import { Switch } from '#client/ui/kit/Switch.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { useText } from '#client/website/copy.ts'
import { EntryCard } from '#client/website/EntryCard.tsx'
import { LocalizedField } from '#client/website/fields/LocalizedField.tsx'
import { NewPageForm } from '#client/website/panels/NewPageForm.tsx'
import { fieldsOf, noWords, useSiteEditing } from '#client/website/siteEditing.ts'
import { useSectionLabels } from '#client/website/useSectionLabels.ts'
import { canAddPage, pagesInOrder, type SiteContent, type SitePage } from '#common/website/siteContent.ts'
import { startingSite } from '#common/website/startingSite.ts'

/** Which pages there are, what stands on them, and which sections no page shows. */
export function PagesPanel() {
  const t = useText()
  const { content, update, editLang } = useSiteEditing()
  const { builtin } = useSectionLabels()
  return (
    <>
      <SettingsPanel
        icon={RiridaCompass}
        title={t('Pages')}
        description={t('A page is on the website once it is published and the website is saved.')}
      >
        {pagesInOrder(content).map(([slug, page]) => {
          const of = fieldsOf<SitePage>(page, change => update(site => change(site.pages[slug]!)))
          return (
            <EntryCard
              key={slug}
              title={page.title[editLang] || slug}
              shown={{ label: t('Publish this page'), ...of('enabled') }}
              removeLabel={t('Remove page')}
              remove={slug in startingSite.pages ? undefined : () => update(site => removePage(site, slug))}
            >
              <LocalizedField label={t('Title')} {...of('title')} />
              <LocalizedField isLong label={t('Text of the page')} {...of('body')} />
            </EntryCard>
          )
        })}
        <NewPage />
      </SettingsPanel>
      <SettingsPanel
        icon={RiridaEye}
        title={t('Website sections')}
        description={t('What is hidden here shows on no page, whatever the layout of the page says.')}
        bodyClassName="grid gap-sm md:grid-cols-2"
      >
        {Object.entries(builtin).map(([section, label]) => (
          <Switch
            key={section}
            checked={!content.hiddenSections[section]}
            onCheckedChange={isShown => update(site => (site.hiddenSections[section] = !isShown))}
          >
            {label}
          </Switch>
        ))}
      </SettingsPanel>
    </>
  )
}

function removePage(site: SiteContent, slug: string) {
  delete site.pages[slug]
  delete site.pageLayouts?.[slug]
}

function NewPage() {
  const t = useText()
  const { content, update } = useSiteEditing()
  return (
    <NewPageForm
      label={t('Address of a new page')}
      addLabel={t('Add page')}
      isFree={slug => canAddPage(content, slug)}
      add={slug => {
        const title = { en: 'New page', fa: 'صفحه جدید', tr: 'Yeni sayfa' }
        update(site => (site.pages[slug] = { enabled: false, title, body: noWords() }))
      }}
    />
  )
}
