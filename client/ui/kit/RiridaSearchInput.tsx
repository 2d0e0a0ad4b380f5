import './Field.css'
import type { ComponentProps, ReactNode } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'
import { SearchGlyph } from '#client/ui/kit/glyphs.tsx'

interface RiridaSearchInputProps extends ComponentProps<'input'> {
  icon?: ReactNode
  inputClassName?: string
}

export function RiridaSearchInput({ icon, className, inputClassName, ...props }: RiridaSearchInputProps) {
  return (
    <label className={classNames('rd-field rd-search-input', className)}>
      {icon ?? <SearchGlyph />}
      <input type="search" dir="auto" className={inputClassName} {...props} />
    </label>
  )
}
