import '#client/forms/lists/Lists.css'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/forms/lists/copy.ts'
import { FormCard } from '#client/forms/lists/FormCard.tsx'
import { useForms } from '#client/forms/lists/useForms.ts'
import { FormListEmptyState } from '#client/forms/shared/FormListEmptyState.tsx'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'

interface ListFormCardsProps {
  listId: string
  /** The person may make forms here. */
  canAdd: boolean
}

/** The forms of a form list. Archived ones stand last. */
export default function ListFormCards({ listId, canAdd }: ListFormCardsProps) {
  const t = useText()
  const { forms, isLoading, error, reload } = useForms(listId)
  if (!forms.length)
    return isLoading || error ? (
      <UnreadRecords error={error} reload={reload} />
    ) : (
      <FormListEmptyState
        action={
          canAdd && (
            <Button asChild>
              <Link to={createPageUrl('FormBuilder', { list_id: listId })}>
                <RiridaPlus size={16} />
                {t('Create New Form')}
              </Link>
            </Button>
          )
        }
      />
    )
  const isArchived = ({ form }: (typeof forms)[number]) => !!form.is_archived
  return (
    <ul aria-label={t('Forms')} className="form-cards">
      {[...forms.filter(each => !isArchived(each)), ...forms.filter(isArchived)].map((listed, place) => (
        <FormCard key={listed.form.id} place={place} {...listed} />
      ))}
    </ul>
  )
}
