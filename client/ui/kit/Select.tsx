import './Field.css'
import './Menu.css'
import './Select.css'
import { Select as Parts } from 'radix-ui'
import type { ComponentProps } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { useFormField } from '#client/ui/kit/FormField.tsx'
import { CheckGlyph, ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import { keepClick } from '#client/ui/kit/keepClick.ts'
import { keepForList, keysInTurn } from '#client/ui/kit/keysInTurn.ts'
import { useLayer } from '#client/ui/kit/useLayer.ts'
import { directionOf } from '#common/core/text/language.ts'

export function Select(props: ComponentProps<typeof Parts.Root>) {
  const { language } = useLanguage()
  return <Parts.Root dir={directionOf(language)} {...props} {...useLayer(props)} />
}

/** Shows the chosen item, or the `placeholder`. */
export const SelectValue = Parts.Value

export function SelectTrigger({ className, children, ...props }: ComponentProps<typeof Parts.Trigger>) {
  return (
    <Parts.Trigger
      className={classNames('rd-field rd-select-trigger', className)}
      onKeyDown={keepForList}
      {...useFormField()}
      {...props}
    >
      {children}
      <ChevronDownGlyph className="rd-select-arrow" />
    </Parts.Trigger>
  )
}

export function SelectContent({ className, children, ...props }: ComponentProps<typeof Parts.Content>) {
  return (
    <Parts.Portal>
      <Parts.Content
        position="popper"
        sideOffset={4}
        collisionPadding={8}
        onPointerDownOutside={keepClick}
        className={classNames('rd-menu rd-select-content', className)}
        {...keysInTurn}
        {...props}
      >
        <Parts.Viewport>{children}</Parts.Viewport>
      </Parts.Content>
    </Parts.Portal>
  )
}

export function SelectItem({ className, children, ...props }: ComponentProps<typeof Parts.Item>) {
  return (
    <Parts.Item className={classNames('rd-menu-item rd-select-item', className)} {...props}>
      <Parts.ItemText>{children}</Parts.ItemText>
      <Parts.ItemIndicator asChild>
        <CheckGlyph className="rd-menu-mark" />
      </Parts.ItemIndicator>
    </Parts.Item>
  )
}

export const SelectGroup = Parts.Group

export function SelectLabel({ className, ...props }: ComponentProps<typeof Parts.Label>) {
  return <Parts.Label className={classNames('rd-menu-title', className)} {...props} />
}

export function SelectSeparator({ className, ...props }: ComponentProps<typeof Parts.Separator>) {
  return <Parts.Separator className={classNames('rd-menu-line', className)} {...props} />
}
