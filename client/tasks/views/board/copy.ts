/*
 * Holds the Persian and Turkish texts of the board under their English wording, which components
 * hand to the function from useText. Who rewords a text in a component has to change its key here
 * too.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * Persian stands first in a pair and Turkish second. A {0} takes the value that is passed after
 * the key, such as the count of tasks to load, so translations have to keep it.
 */
export const { useText } = defineCopy({
  'No columns to display.': ['ستونی برای نمایش نیست.', 'Gösterilecek sütun yok.'],
  'No tasks yet': ['هنوز تسکی نیست', 'Henüz görev yok'],
  'Drag tasks here or create a new one.': [
    'تسک‌ها را اینجا بکشید یا یکی تازه بسازید.',
    'Görevleri buraya sürükleyin ya da yeni bir tane oluşturun.',
  ],
  'New Status': ['وضعیت جدید', 'Yeni durum'],
  'Column name...': ['نام ستون...', 'Sütun adı...'],
  'Add Column': ['افزودن ستون', 'Sütun ekle'],
  'Status was not created': ['وضعیت ساخته نشد', 'Durum oluşturulmadı'],
  '“{0}” is there already': ['«{0}» از پیش هست', '“{0}” zaten var'],
  '“{0}” was added': ['«{0}» اضافه شد', '“{0}” eklendi'],
  'Its column shows as soon as a task has this status. Drag a card to put it there.': [
    'ستون آن وقتی دیده می‌شود که تسکی این وضعیت را داشته باشد. کارتی را بکشید و آنجا بگذارید.',
    'Sütunu, bir görev bu duruma geçince görünür. Oraya koymak için bir kartı sürükleyin.',
  ],
  'Load more tasks ({0})': ['بارگذاری تسک‌های بیشتر ({0})', 'Daha fazla görev yükle ({0})'],
})
