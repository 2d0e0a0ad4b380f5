import { useState } from 'react'
import { AppSegmentedControl } from '#client/ui/kit/AppSegmentedControl.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { ChoiceCards } from '#client/ui/kit/ChoiceCards.tsx'
import { SearchGlyph } from '#client/ui/kit/glyphs.tsx'
import { Radio, RadioGroup } from '#client/ui/kit/RadioGroup.tsx'
import { Range } from '#client/ui/kit/Range.tsx'
import { sampleText as say } from '#client/ui/kit/sampleText.ts'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { Switch } from '#client/ui/kit/Switch.tsx'
import { Tab, TabList, TabPanel, Tabs } from '#client/ui/kit/Tabs.tsx'

export default function Choices() {
  const [ticks, setTicks] = useState([true, false, false])
  const [mode, setMode] = useState('simple')
  const [view, setView] = useState('list')
  const [tab, setTab] = useState('overview')
  const [share, setShare] = useState(40)
  const some = ticks.some(Boolean) && !ticks.every(Boolean)
  return (
    <>
      <div className="flex flex-wrap items-center gap-lg">
        <Checkbox
          checked={some ? 'indeterminate' : ticks.every(Boolean)}
          onCheckedChange={checked => setTicks(ticks.map(() => checked))}
        >
          {say('All', 'همه', 'Tümü')}
        </Checkbox>
        {[say('Email', 'ایمیل', 'E-posta'), say('Push', 'اعلان', 'Bildirim'), 'SMS'].map((name, at) => (
          <Checkbox
            key={name}
            checked={ticks[at]}
            onCheckedChange={checked => setTicks(ticks.map((tick, other) => (other === at ? checked : tick)))}
          >
            {name}
          </Checkbox>
        ))}
        <Checkbox checked className="is-focused">
          {say('Keyboard', 'صفحه‌کلید', 'Klavye')}
        </Checkbox>
        <Checkbox checked disabled>
          {say('Locked', 'قفل', 'Kilitli')}
        </Checkbox>
        <RadioGroup
          value={mode}
          onValueChange={setMode}
          aria-label={say('View', 'نما', 'Görünüm')}
          className="flex gap-lg"
        >
          <Radio value="simple">{say('Simple', 'ساده', 'Basit')}</Radio>
          <Radio value="advanced">{say('Advanced', 'پیشرفته', 'Gelişmiş')}</Radio>
        </RadioGroup>
      </div>
      <div className="flex flex-wrap items-center gap-lg">
        <Switch defaultChecked>{say('Show closed tasks', 'نمایش تسک‌های بسته', 'Kapalı görevleri göster')}</Switch>
        <Switch>{say('Quiet hours', 'ساعت‌های سکوت', 'Sessiz saatler')}</Switch>
        <Switch disabled>{say('Locked', 'قفل', 'Kilitli')}</Switch>
      </div>
      <div className="w-48">
        <Range aria-label={say('Progress', 'پیشرفت', 'İlerleme')} max={100} value={share} onChange={setShare} />
      </div>
      <div className="flex flex-wrap items-center gap-lg">
        {(['md', 'sm'] as const).map(size => (
          <SegmentedControl
            key={size}
            size={size}
            value={view}
            onValueChange={setView}
            ariaLabel={say('Layout', 'چیدمان', 'Düzen')}
            options={[
              { value: 'list', label: say('List', 'لیست', 'Liste'), icon: SearchGlyph },
              { value: 'board', label: say('Board', 'برد', 'Pano') },
              { value: 'gantt', label: say('Gantt', 'گانت', 'Gantt') },
            ]}
          />
        ))}
        <AppSegmentedControl
          value={view}
          onValueChange={setView}
          ariaLabel={say('Tasks', 'تسک‌ها', 'Görevler')}
          options={[
            { value: 'list', label: say('Open', 'باز', 'Açık'), count: 18 },
            { value: 'board', label: say('Late', 'عقب‌افتاده', 'Gecikmiş'), count: 0 },
          ]}
        />
      </div>
      <div className="flex flex-wrap gap-xs">
        {['list', 'board'].map((value, at) => (
          <Chip key={value} count={[18, 4][at]} aria-pressed={view === value} onClick={() => setView(value)}>
            {at ? say('In progress', 'در حال انجام', 'Devam ediyor') : say('All', 'همه', 'Tümü')}
          </Chip>
        ))}
      </div>
      <Tabs value={tab} onValueChange={setTab}>
        <TabList aria-label={say('Task', 'تسک', 'Görev')}>
          <Tab value="overview">{say('Overview', 'نمای کلی', 'Genel bakış')}</Tab>
          <Tab value="subtasks" count={2}>
            {say('Subtasks', 'زیرتسک‌ها', 'Alt görevler')}
          </Tab>
          <Tab value="activity" count={9}>
            {say('Activity', 'فعالیت', 'Etkinlik')}
          </Tab>
          <Tab value="time" disabled>
            {say('Time log', 'ثبت زمان', 'Süre kaydı')}
          </Tab>
        </TabList>
        {['overview', 'subtasks', 'activity'].map(value => (
          <TabPanel key={value} value={value} className="text-muted">
            {say('The panel of the chosen tab.', 'پنل زبانهٔ انتخاب‌شده.', 'Seçili sekmenin paneli.')}
          </TabPanel>
        ))}
      </Tabs>
      <ChoiceCards
        label={say('Start with', 'آغاز با', 'Başlangıç')}
        value={mode}
        onValueChange={setMode}
        options={[
          {
            value: 'simple',
            title: say('List', 'لیست', 'Liste'),
            description: say('Start adding tasks directly.', 'بی‌درنگ تسک اضافه کنید.', 'Hemen görev ekleyin.'),
          },
          {
            value: 'advanced',
            title: say('Folder', 'پوشه', 'Klasör'),
            description: say('Group several lists.', 'چند لیست را گروه‌بندی کنید.', 'Birkaç listeyi gruplayın.'),
          },
        ]}
      />
    </>
  )
}
