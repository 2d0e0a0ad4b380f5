import { useText } from '#client/forms/lists/copy.ts'
import type { ListedForm } from '#client/forms/lists/useForms.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

/** Each person has stars of their own. */
export function FormStar({ isStarred, toggleStar }: Pick<ListedForm, 'isStarred' | 'toggleStar'>) {
  const t = useText()
  return (
    <RiridaIconButton label={t('Favorite')} aria-pressed={isStarred} className="form-star" onClick={toggleStar}>
      <RiridaStar size={16} className={isStarred ? 'fill-current' : undefined} />
    </RiridaIconButton>
  )
}
