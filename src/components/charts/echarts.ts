/*
 * Registers the pieces of ECharts that may be drawn, and starts charts that take their colours and
 * font from the page's own styles. Registration happens as the module loads, so it is done before
 * startChart can call init. The caller gets a bare chart, and gives it its data as a ChartOption.
 */
import {
  BarChart,
  type BarSeriesOption,
  LineChart,
  type LineSeriesOption,
  PieChart,
  type PieSeriesOption,
} from 'echarts/charts'
import {
  GridComponent,
  type GridComponentOption,
  LegendComponent,
  type LegendComponentOption,
  PolarComponent,
  type PolarComponentOption,
  TooltipComponent,
  type TooltipComponentOption,
} from 'echarts/components'
import { type ComposeOption, init, use } from 'echarts/core'
import { LabelLayout } from 'echarts/features'
import { SVGRenderer } from 'echarts/renderers'

// Only the parts that some chart of ours draws.
use([BarChart, LineChart, PieChart, GridComponent, LegendComponent, PolarComponent, TooltipComponent])
// Without SVGRenderer the renderer "svg" named in startChart would not be found.
use([LabelLayout, SVGRenderer])

/**
 * Goes along with the lists above: a new kind of chart needs its entry in both.
 */
export type ChartOption = ComposeOption<
  | BarSeriesOption
  | LineSeriesOption
  | PieSeriesOption
  | GridComponentOption
  | LegendComponentOption
  | PolarComponentOption
  | TooltipComponentOption
>

/**
 * Series take these in order, and a ninth begins again with the first.
 */
const PALETTE = ['--blue', '--orange', '--green', '--violet', '--ochre', '--teal', '--pink', '--indigo']

/** A chart in the look of the page that it stands on. */
export function startChart(place: HTMLElement) {
  // Read once, so a later change of the page's colours does not reach a chart that has started.
  const style = getComputedStyle(place)
  const theme = {
    color: PALETTE.map((name) => style.getPropertyValue(name).trim()),
    textStyle: { fontFamily: style.fontFamily },
    grid: { top: 36, right: 12, bottom: 44, left: 12, outerBoundsMode: 'same' },
    legend: { bottom: 0 },
    tooltip: { confine: true },
    animation: !matchMedia('(prefers-reduced-motion: reduce)').matches,
  }
  const chart = init(place, theme, { renderer: 'svg' })
  // A drawing that knows its measure can be printed smaller.
  chart.on('rendered', () =>
    place.querySelector('svg')?.setAttribute('viewBox', `0 0 ${chart.getWidth()} ${chart.getHeight()}`),
  )
  return chart
}
