import { act, fireEvent, screen, waitFor } from '@testing-library/react-native'
import { Profiler } from 'react'
import { afterPaint } from '@/app/afterPaint'
import { answer, questions } from '@/app/ask'
import { toast } from '@/app/toast'
import type { Choices } from '@/app/widgets/choices'
import { renderScreen } from '@/testing/renderScreen'
import { Editor } from './Editor'
import { required, useForm } from './form'
import { ChoiceField, MultiChoiceField, InputField } from './FormFields'

jest.setTimeout(120_000)

const record = { name: 'Ada', city: 'Stowe', officeId: '99', tagIds: ['1', '77'] }
const listed = [
  { id: '1', title: 'VIP' },
  { id: '2', title: 'Payroll' },
]

function openEditor({ choices = listed, question }: { choices?: Choices; question?: string } = {}) {
  const save = jest.fn(
    async (_values: typeof record) => ({ status: true, data: 0, message: '', expire: false }) as const,
  )
  const onRenderOthers = jest.fn()
  renderScreen(function Person() {
    const form = useForm(() => record)
    return (
      <Editor
        form={form}
        mode={{ save, question, done: 'Saved' }}
        checks={[required('name', 'Name?'), required('city', 'City?')]}
      >
        <InputField form={form} name="name" label="Name" />
        <Profiler id="others" onRender={onRenderOthers}>
          <InputField form={form} name="city" label="City" />
          <ChoiceField form={form} name="officeId" label="Office" choices={choices} />
          <MultiChoiceField form={form} name="tagIds" label="Tags" choices={choices} />
        </Profiler>
      </Editor>
    )
  })
  return { save, onRenderOthers }
}

const press = (name: string | RegExp) => act(async () => fireEvent.press(screen.getByRole('button', { name })))

it('rerenders only the field in which the user types', () => {
  const { onRenderOthers } = openEditor()
  onRenderOthers.mockClear()
  fireEvent.changeText(screen.getByLabelText('Name'), 'Adele')
  expect(screen.getByLabelText('Name')).toHaveDisplayValue('Adele')
  expect(onRenderOthers).not.toHaveBeenCalled()
})

it('shows the message of the first check that fails, and sends nothing', async () => {
  const { save } = openEditor()
  fireEvent.changeText(screen.getByLabelText('City'), '')
  fireEvent.changeText(screen.getByLabelText('Name'), '  ')
  await press('Save')
  expect(toast.get()?.text).toBe('Name?')
  expect(save).not.toHaveBeenCalled()
})

it('asks once after a double tap, and saves only if the user confirms', async () => {
  const { save } = openEditor({ question: 'Sure?' })
  const reply = (title: string) =>
    act(async () => {
      for (const question of questions.get())
        question.answers.forEach((each) => each.title === title && answer(question, each))
    })
  await press('Save')
  await reply('No')
  expect(save).not.toHaveBeenCalled()
  // Until the next frame, another press of the same button counts as a double tap.
  await act(() => new Promise<void>((resolve) => void afterPaint(resolve)))
  await press('Save')
  await press('Save')
  await reply('Yes')
  await waitFor(() => expect(toast.get()?.text).toBe('Saved'))
  expect(save).toHaveBeenCalledTimes(1)
})

it.each<[string, Choices]>([
  ['is still loading', { data: undefined, isError: false, isFetching: true, refetch() {} }],
  ['has failed', { data: undefined, isError: true, isFetching: false, refetch() {} }],
  ['doesn’t contain them', listed],
])('saves the stored ids unchanged when the list of choices %s', async (_case, choices) => {
  const { save } = openEditor({ choices })
  await press('Save')
  expect(save).toHaveBeenCalledWith(record)
})

it('lets the user remove an id that isn’t in the list', async () => {
  const { save } = openEditor()
  await press('Office, 99')
  fireEvent.press(screen.getByRole('radio', { name: '99' }))
  await press('Tags, 77, VIP')
  fireEvent.press(screen.getByRole('checkbox', { name: '77' }))
  fireEvent.press(screen.getByRole('checkbox', { name: 'Payroll' }))
  await press('Save')
  expect(save).toHaveBeenCalledWith({ ...record, officeId: '', tagIds: ['1', '2'] })
})
