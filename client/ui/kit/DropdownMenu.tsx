import './Menu.css'
import { DropdownMenu as Menu } from 'radix-ui'
import type { ComponentProps } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { CheckGlyph, ChevronRightGlyph } from '#client/ui/kit/glyphs.tsx'
import { keepClick } from '#client/ui/kit/keepClick.ts'
import { returnFocus } from '#client/ui/kit/returnFocus.ts'
import { findOrigin } from '#client/ui/kit/useFocusOrigin.ts'
import { useLayer } from '#client/ui/kit/useLayer.ts'
import { directionOf } from '#common/core/text/language.ts'

/** The page around it stays as it is: hiding and locking all of it would hold a long list up. */
export function DropdownMenu(props: ComponentProps<typeof Menu.Root>) {
  const { language } = useLanguage()
  return <Menu.Root modal={false} dir={directionOf(language)} {...props} {...useLayer(props)} />
}

/** Takes the button that opens the menu as its one child. */
export function DropdownMenuTrigger(props: ComponentProps<typeof Menu.Trigger>) {
  return <Menu.Trigger asChild {...props} />
}

export function DropdownMenuContent({ className, onCloseAutoFocus, ...props }: ComponentProps<typeof Menu.Content>) {
  return (
    <Menu.Portal>
      <Menu.Content
        align="start"
        sideOffset={4}
        collisionPadding={8}
        onPointerDownOutside={keepClick}
        className={classNames('rd-menu', className)}
        onCloseAutoFocus={event => {
          onCloseAutoFocus?.(event)
          if (!event.defaultPrevented) returnFocus(findOrigin(event.currentTarget as Element))
        }}
        {...props}
      />
    </Menu.Portal>
  )
}

interface DropdownMenuItemProps extends ComponentProps<typeof Menu.Item> {
  /** "danger" for what takes something away. */
  tone?: 'danger'
}

/** `onSelect` acts; it may prevent the default to keep the menu open. With `asChild` its child is a link. */
export function DropdownMenuItem({ tone, className, ...props }: DropdownMenuItemProps) {
  return <Menu.Item className={classNames('rd-menu-item', tone && `rd-menu-item--${tone}`, className)} {...props} />
}

export function DropdownMenuCheckboxItem({ className, children, ...props }: ComponentProps<typeof Menu.CheckboxItem>) {
  return (
    <Menu.CheckboxItem className={classNames('rd-menu-item', className)} {...props}>
      {children}
      <Menu.ItemIndicator asChild>
        <CheckGlyph className="rd-menu-mark" />
      </Menu.ItemIndicator>
    </Menu.CheckboxItem>
  )
}

export const DropdownMenuRadioGroup = Menu.RadioGroup

export function DropdownMenuRadioItem({ className, children, ...props }: ComponentProps<typeof Menu.RadioItem>) {
  return (
    <Menu.RadioItem className={classNames('rd-menu-item', className)} {...props}>
      {children}
      <Menu.ItemIndicator asChild>
        <CheckGlyph className="rd-menu-mark" />
      </Menu.ItemIndicator>
    </Menu.RadioItem>
  )
}

export function DropdownMenuLabel({ className, ...props }: ComponentProps<typeof Menu.Label>) {
  return <Menu.Label className={classNames('rd-menu-title', className)} {...props} />
}

export function DropdownMenuSeparator({ className, ...props }: ComponentProps<typeof Menu.Separator>) {
  return <Menu.Separator className={classNames('rd-menu-line', className)} {...props} />
}

export const DropdownMenuSub = Menu.Sub

export function DropdownMenuSubTrigger({ className, children, ...props }: ComponentProps<typeof Menu.SubTrigger>) {
  return (
    <Menu.SubTrigger className={classNames('rd-menu-item', className)} {...props}>
      {children}
      <ChevronRightGlyph className="rd-menu-arrow rtl:-scale-x-100" />
    </Menu.SubTrigger>
  )
}

export function DropdownMenuSubContent({ className, ...props }: ComponentProps<typeof Menu.SubContent>) {
  return (
    <Menu.Portal>
      <Menu.SubContent collisionPadding={8} className={classNames('rd-menu rd-menu--sub', className)} {...props} />
    </Menu.Portal>
  )
}
