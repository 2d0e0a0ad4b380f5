import './Command.css'
import { Command as Parts } from 'cmdk'
import type { ComponentProps } from 'react'
import { foldText, rateMatch } from '#client/ui/command/searchText.ts'
import { RiridaSearch } from '#client/ui/icons/RiridaSearch.ts'
import { classNames } from '#client/ui/kit/classNames.ts'

const filterItems = (value: string, query: string, keywords: string[] = []) =>
  rateMatch(foldText([value, ...keywords].join(' ')), foldText(query))

/**
 * A list to search and to choose from, by keyboard too. Holds a CommandInput and a CommandList. For more than some hundred
 * options take a `SearchList`.
 */
export function Command({ className, ...props }: ComponentProps<typeof Parts>) {
  return <Parts filter={filterItems} className={classNames('rd-command-root', className)} {...props} />
}

export function CommandInput({ className, ...props }: ComponentProps<typeof Parts.Input>) {
  return (
    <div className="rd-command-search" cmdk-input-wrapper="">
      <RiridaSearch size={16} />
      <Parts.Input dir="auto" className={className} {...props} />
    </div>
  )
}

export function CommandList({ className, ...props }: ComponentProps<typeof Parts.List>) {
  return <Parts.List className={classNames('rd-command-list', className)} {...props} />
}

/** Shows when nothing fits what was typed. */
export function CommandEmpty({ className, ...props }: ComponentProps<typeof Parts.Empty>) {
  return <Parts.Empty className={classNames('rd-command-empty', className)} {...props} />
}

export function CommandGroup({ className, ...props }: ComponentProps<typeof Parts.Group>) {
  return <Parts.Group className={classNames('rd-command-group', className)} {...props} />
}

export function CommandSeparator({ className, ...props }: ComponentProps<typeof Parts.Separator>) {
  return (
    <Parts.Separator asChild {...props}>
      {/* Screen readers allow nothing but options in a list of them. */}
      <div role="presentation" className={classNames('rd-command-separator', className)} />
    </Parts.Separator>
  )
}

/** Is found by its `value` and its `keywords`. */
export function CommandItem({ className, ...props }: ComponentProps<typeof Parts.Item>) {
  return <Parts.Item className={classNames('rd-command-item', className)} {...props} />
}
