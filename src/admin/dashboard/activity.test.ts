import { showCount, showRate } from '@/app/figures'
import { activitiesOf, axisStep, manageChartData, showDay } from './activity'

const metrics = Object.entries({ it: 'Texts', ic: 'Calls', ot: 'Sent' }).map(([metricCode, metricDisplayName]) => ({
  metricCode,
  metricDisplayName,
}))
const activities = activitiesOf({ terminology: { metrics } })

it('finds the column of each series by its title, and leaves out the header and the closing row', () => {
  const table = (closing: (string | number)[]) => [
    ['Date', 'Sent', 'Texts'],
    null,
    ['3/07/2026', '1,200', 4],
    [],
    ['2026-03-08', null, 5],
    closing,
  ]
  for (const closing of [['Total', 1200, 9], []])
    expect(manageChartData(table(closing), activities)).toMatchObject({
      days: ['3/07/2026', '2026-03-08'],
      series: [
        { title: 'Texts', isLine: true, color: '#3366CC', values: [4, 5] },
        { title: 'Sent', isLine: false, color: '#FF9900', values: [1200, 0] },
      ],
    })
})

it('returns no series for a table without days', () => {
  for (const table of [
    [],
    [
      ['Date', 'Texts'],
      ['Total', 0],
    ],
  ])
    expect(manageChartData(table, activities).series).toEqual([])
})

it('formats figures and dates, and finds a round step for the axis', () => {
  expect(['3/07/2026', '2026-03-08', 'Sunday'].map(showDay)).toEqual(['3/7/2026', '3/8/2026', 'Sunday'])
  expect([0, 1234567, 1234.56789].map(showCount)).toEqual(['0', '1,234,567', '1,234.5679'])
  expect([0, 12.345, 99.96].map(showRate)).toEqual(['0%', '12.3%', '100.0%'])
  expect([0, 9, 35, 4100].map((highest) => axisStep(highest, 4))).toEqual([1, 3, 10, 2000])
})
