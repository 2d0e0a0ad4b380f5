import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/support/staff/copy.ts'
import { useCodeLabel } from '#client/support/useCodeLabel.ts'
import { BeforeAfterRow } from '#client/ui/feedback/ReviewDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import type { SupportCategoryDefinition } from '#common/support/categories.ts'
import { supportStatusOf } from '#common/support/codes.ts'
import { operatorRoleLabels } from '#common/support/labels.ts'
import type { SupportCategoryPreview } from '#common/support/tickets.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'

interface SupportCategoryMovePreviewProps {
  preview: SupportCategoryPreview
  definitions: readonly SupportCategoryDefinition[]
  stage: string
  setStage: (stage: string) => void
  busy: boolean
}

/** The status that a case begins with in another category: one that means the same there. */
export const firstStageOf = ({ workflow, currentStatus }: SupportCategoryPreview) =>
  workflow.find(status => supportStatusOf(status) === currentStatus)?.value ?? ''

/** What changes for a case that moves to another category. */
export function SupportCategoryMovePreview(props: SupportCategoryMovePreviewProps) {
  const { preview, definitions, stage, setStage, busy } = props
  const t = useText()
  const { language } = useLanguage()
  const { categoryName } = useCodeLabel()
  const { category, previousCategory, workflow, audience, reassignsToQueue, accessRequestsEnding } = preview
  const people = audience.map(role => pickLanguageText(language, ...operatorRoleLabels[role])).join(' · ')
  return (
    <div className="grid gap-md">
      <BeforeAfterRow
        before={categoryName(previousCategory, definitions)}
        after={categoryName(category, definitions)}
      />
      <FormField label={t('Status after moving')}>
        <Select value={stage} onValueChange={setStage} disabled={busy}>
          <SelectTrigger>
            <SelectValue placeholder={t('Choose status')} />
          </SelectTrigger>
          <SelectContent>
            {workflow.map(status => (
              <SelectItem key={status.value} value={status.value!}>
                <bdi>{localizedStatusLabel(status, language)}</bdi>
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
      </FormField>
      <p>
        {t('Staff who can open this category')} · {people}
      </p>
      {reassignsToQueue && (
        <p>{t('The current responder is outside this team. The ticket returns to the team queue.')}</p>
      )}
      {accessRequestsEnding > 0 && (
        <p>{t('Pending and approved support access will end · {0}', accessRequestsEnding)}</p>
      )}
    </div>
  )
}
