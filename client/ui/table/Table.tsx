import './Table.css'
import type { ComponentProps } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'
import { RiridaResponsiveTable } from '#client/ui/kit/RiridaResponsiveTable.tsx'

interface TableProps extends ComponentProps<'table'> {
  /** What becomes of it on a phone: a card for each row, or a table still, which one or two columns can stay. */
  mobileLayout?: 'stack' | 'table'
}

/** Holds a TableHeader and a TableBody. Wide ones scroll by themselves. */
export function Table({ mobileLayout = 'stack', className, ...props }: TableProps) {
  return (
    <RiridaResponsiveTable data-mobile-layout={mobileLayout} className="ririda-quiet-scroll">
      <table className={classNames('rd-table', className)} {...props} />
    </RiridaResponsiveTable>
  )
}

export function TableHeader(props: ComponentProps<'thead'>) {
  return <thead {...props} />
}

export function TableBody(props: ComponentProps<'tbody'>) {
  return <tbody {...props} />
}

/** `data-state="selected"` marks a chosen row. */
export function TableRow(props: ComponentProps<'tr'>) {
  return <tr {...props} />
}

export function TableHead(props: ComponentProps<'th'>) {
  return <th scope="col" {...props} />
}

/** Where the row is a card, the cell says itself to which column it belongs. */
const nameColumn = (cell: HTMLTableCellElement | null) => {
  const head = cell?.closest('table')?.tHead?.rows[0]?.cells[cell.cellIndex]?.textContent
  if (head) cell!.dataset.label = head
}

export function TableCell(props: Omit<ComponentProps<'td'>, 'ref'>) {
  return <td {...props} ref={cell => nameColumn(cell)} />
}
