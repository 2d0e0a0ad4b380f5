/*
 * Shows a workspace's public knowledge page: a header with language and theme controls, the
 * article browser and a footer. The name is not known here at first; the browser gets it along
 * with the list and hands it up through `onName`.
 */
import '#client/crm/knowledge/shared/publicKnowledge.css'
import { useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/knowledge/shared/copy.ts'
import { CrmKnowledgePublicationBrowse } from '#client/crm/knowledge/shared/CrmKnowledgePublicationBrowse.tsx'
import { Brand } from '#client/ui/Brand.tsx'
import { RiridaMoon } from '#client/ui/icons/RiridaMoon.ts'
import { RiridaSun } from '#client/ui/icons/RiridaSun.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { LanguagePicker } from '#client/ui/text/LanguagePicker.tsx'
import { useTheme } from '#client/ui/theme/ThemeProvider.tsx'

/** What a workspace has published for everybody, under its own name. */
export default function CrmKnowledgePublication({ workspaceId }: { workspaceId: string }) {
  const t = useText()
  const { language, setLanguage } = useLanguage()
  const { isDark, toggleTheme } = useTheme()
  // Empty until a list has been answered, and the heading shows a general title meanwhile.
  // `setName` stays the same function between renders, which the browser's list reader relies on.
  const [name, setName] = useState('')
  // The browser is keyed by workspace, so another `workspaceId` starts it with fresh search text
  // and pages.
  return (
    <main className="public-knowledge">
      <header>
        <h1>{name ? <bdi>{name}</bdi> : t('Public knowledge')}</h1>
        <LanguagePicker language={language} onChange={setLanguage} />
        <RiridaIconButton label={isDark ? t('Light theme') : t('Dark theme')} onClick={() => toggleTheme()}>
          {isDark ? <RiridaSun size={16} /> : <RiridaMoon size={16} />}
        </RiridaIconButton>
      </header>
      <CrmKnowledgePublicationBrowse key={workspaceId} workspaceId={workspaceId} onName={setName} />
      <footer>
        <Brand />
      </footer>
    </main>
  )
}
