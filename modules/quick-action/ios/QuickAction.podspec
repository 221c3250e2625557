Pod::Spec.new do |s|
  s.name             = 'QuickAction'
  s.version          = '1.0.0'
  s.summary          = 'Stores the quick action that the user chose until JavaScript takes it.'
  s.author           = 'Quillory'
  s.homepage         = 'https://quillory.example'
  s.platforms        = { :ios => '16.4' }
  s.swift_version    = '5.9'
  s.source           = { git: '' }
  s.static_framework = true
  s.source_files     = '**/*.swift'
  s.pod_target_xcconfig = { 'DEFINES_MODULE' => 'YES' }

  s.dependency 'ExpoModulesCore'
end
