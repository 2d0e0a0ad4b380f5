import '#client/tasks/views/saved/saved.css'
import type { ComponentProps } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/views/saved/copy.ts'
import { useAddView } from '#client/tasks/views/saved/useAddView.ts'
import { viewTypes } from '#client/tasks/views/saved/viewTypes.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'

/** Offers a new view of each type. */
export function AddViewMenu({ variant }: Pick<ComponentProps<typeof Button>, 'variant'>) {
  const t = useText()
  const { language } = useLanguage()
  const addView = useAddView()
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <Button variant={variant}>
          <RiridaPlus size={16} />
          {t('New view')}
        </Button>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end" className="saved-view-types">
        {viewTypes.map(type => (
          <DropdownMenuItem key={type.type} onSelect={() => void addView(type)}>
            <type.icon size={16} />
            <span>
              {pickLanguageText(language, ...type.title)}
              <small>{pickLanguageText(language, ...type.description)}</small>
            </span>
          </DropdownMenuItem>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
