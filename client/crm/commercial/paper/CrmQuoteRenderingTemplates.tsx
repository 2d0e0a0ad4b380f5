import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/commercial/paper/copy.ts'
import { openTemplateEditor } from '#client/crm/commercial/paper/data.ts'
import { DefinitionList } from '#client/crm/configuration/shared/DefinitionList.tsx'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { RiridaReceipt } from '#client/ui/icons/RiridaReceipt.ts'
import { AppPage } from '#client/ui/kit/AppPage.tsx'

/** What the paper of the company looks like. */
export default function CrmQuoteRenderingTemplates() {
  const t = useText()
  const { language } = useLanguage()
  const { decimal } = useCrmFormatters()
  return (
    <AppPage>
      <CrmPageHeader
        title={t('Quotation templates')}
        description={t('Approved templates for PDFs of saved quotation versions.')}
      />
      <DefinitionList
        kind="CrmQuoteTemplate"
        icon={RiridaReceipt}
        title={t('Colour, logo and layout')}
        description={t(
          'Colour, logo, layout and what stands at the end. Each new version is approved before it is used.',
        )}
        describe={({ version, drafted_at, current }) =>
          [
            language === 'fa' && current?.labelFa,
            version ? t('Version {0}', decimal(String(version))) : '',
            drafted_at && t('Awaiting review'),
          ]
            .filter(Boolean)
            .join(' · ')
        }
        edit={template => openTemplateEditor({ template })}
        words={{
          add: t('New template'),
          none: t('There is none yet. Until then, quotations are printed with the logo of the workspace.'),
          closed: t('Whoever configures the CRM changes this.'),
        }}
        isWhole
      />
    </AppPage>
  )
}
