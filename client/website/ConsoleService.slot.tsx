import { useState, useSyncExternalStore } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { Tab, TabList, TabPanel, Tabs } from '#client/ui/kit/Tabs.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import { SettingsSaveBar } from '#client/ui/settings/SettingsSaveBar.tsx'
import { useText } from '#client/website/copy.ts'
import { createSiteDraft } from '#client/website/createSiteDraft.ts'
import { website } from '#client/website/data.ts'
import { AppsPanel } from '#client/website/panels/AppsPanel.tsx'
import { MessagesPanel } from '#client/website/panels/MessagesPanel.tsx'
import { PagesPanel } from '#client/website/panels/PagesPanel.tsx'
import { PeoplePanel } from '#client/website/panels/PeoplePanel.tsx'
import { WebsiteSectionEditor } from '#client/website/panels/WebsiteSectionEditor.tsx'
import { WorkflowsPanel } from '#client/website/panels/WorkflowsPanel.tsx'
import { SiteEditingContext } from '#client/website/siteEditing.ts'
import { SiteNotices } from '#client/website/SiteNotices.tsx'
import { type Language, languageNames, languages } from '#common/core/text/language.ts'
import type { SavedSite } from '#common/website/siteContent.ts'

/** The public website, for operators who change it. */
export default function WebsiteEditor() {
  const t = useText()
  const { answer, error, reload } = useAnswer(website.read)
  if (answer) return <Editor saved={answer} />
  if (!error) return <ContentSkeleton variant="settings" compact label={t('Loading the website…')} />
  return <ErrorNotice error={error} onRetry={reload} />
}

function Editor({ saved }: { saved: SavedSite }) {
  const t = useText()
  const { language } = useLanguage()
  const { confirm } = useAppDialogs()
  const [draft] = useState(() => createSiteDraft(saved))
  const state = useSyncExternalStore(draft.subscribe, draft.getSnapshot)
  const [editLang, setEditLang] = useState<Language>(language)
  const [tab, setTab] = useState('pages')
  const messages = useAnswer(() => website.readMessages())
  const unread = messages.answer?.items.filter(({ status }) => status === 'received').length
  const { content, base, isChanged, isSaving, failure } = state

  async function undo() {
    const isSure = await confirm({
      tone: 'danger',
      title: t('Drop your changes to the website?'),
      description: t('It stays as it was saved last.'),
      confirmLabel: t('Drop changes'),
      cancelLabel: t('Keep editing'),
    })
    if (isSure) draft.undo()
  }

  return (
    <SiteEditingContext value={{ content, update: draft.update, editLang, revision: base.revision }}>
      <section className="settings-area flex flex-col gap-lg">
        <SectionHeader
          title={t('Public website')}
          description={t('Your changes are a draft on this device until you save the website.')}
          action={
            <SegmentedControl
              size="sm"
              ariaLabel={t('Language of the texts')}
              value={editLang}
              onValueChange={setEditLang}
              options={languages.map(value => ({ value, label: languageNames[value] }))}
            />
          }
        />
        <Tabs value={tab} onValueChange={setTab}>
          <TabList aria-label={t('Parts of the website')}>
            <Tab value="pages">{t('Pages')}</Tab>
            <Tab value="layout">{t('Page layout')}</Tab>
            <Tab value="workflows">{t('Team workflows')}</Tab>
            <Tab value="apps">{t('App pages')}</Tab>
            <Tab value="people">{t('Companies and team')}</Tab>
            <Tab value="messages" count={unread || undefined}>
              {t('Contact messages')}
            </Tab>
          </TabList>
          <SiteNotices draft={draft} state={state} editLang={editLang} />
          <TabPanel value="pages">
            <PagesPanel />
          </TabPanel>
          <TabPanel value="layout" isKept>
            <WebsiteSectionEditor />
          </TabPanel>
          <TabPanel value="workflows">
            <WorkflowsPanel />
          </TabPanel>
          <TabPanel value="apps">
            <AppsPanel />
          </TabPanel>
          <TabPanel value="people">
            <PeoplePanel />
          </TabPanel>
          <TabPanel value="messages">
            <MessagesPanel {...messages} />
          </TabPanel>
        </Tabs>
        {isChanged && (
          <SettingsSaveBar
            label={t('Save website')}
            save={async () => (await draft.save()) && toast({ title: t('Website saved.') })}
            undo={() => void undo()}
            isSaving={isSaving}
            failure={failure ? { title: t('The website was not saved.'), text: localizeUiError(failure) } : undefined}
          />
        )}
      </section>
    </SiteEditingContext>
  )
}
