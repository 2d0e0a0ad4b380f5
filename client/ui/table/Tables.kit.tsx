/*
 * Shows the same three rows in two tables, one for each `mobileLayout`. The `table` one leaves out
 * the third column, in the head and in the body alike: `TableCell` takes its label from the head
 * cell at its own index, so both must keep the same columns in the same order.
 */
import { sampleText as say } from '#client/ui/kit/sampleText.ts'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '#client/ui/table/Table.tsx'

export default function Tables() {
  // Name, count and next date. The names are the keys of the rows, so they must differ in each
  // language. The second row has no date, which leaves its last cell empty.
  const rows = [
    [say('Winter release', 'نسخهٔ زمستان', 'Kış sürümü'), '18', say('15 December', '۲۴ آذر', '15 Aralık')],
    [say('Support queue', 'صف پشتیبانی', 'Destek kuyruğu'), '11', ''],
    [say('Ideas', 'ایده‌ها', 'Fikirler'), '32', say('1 March', '۱۰ اسفند', '1 Mart')],
  ]
  return (['stack', 'table'] as const).map(layout => (
    <Table key={layout} mobileLayout={layout}>
      <caption>{say('Lists by their next date', 'لیست‌ها به ترتیب موعد', 'Sıradaki tarihe göre listeler')}</caption>
      <TableHeader>
        <TableRow>
          <TableHead>{say('List', 'لیست', 'Liste')}</TableHead>
          <TableHead>{say('Tasks', 'تسک‌ها', 'Görevler')}</TableHead>
          {layout === 'stack' && <TableHead>{say('Next', 'بعدی', 'Sıradaki')}</TableHead>}
        </TableRow>
      </TableHeader>
      <TableBody>
        {rows.map(([name, count, next], at) => (
          <TableRow key={name} data-state={at === 1 ? 'selected' : undefined}>
            <TableCell>{name}</TableCell>
            <TableCell>{count}</TableCell>
            {layout === 'stack' && <TableCell>{next}</TableCell>}
          </TableRow>
        ))}
      </TableBody>
    </Table>
  ))
}
