Pod::Spec.new do |s|
  s.name             = 'VoiceShortcuts'
  s.version          = '1.0.0'
  s.summary          = 'Offers the screens of Quillory to Siri, and reports which one the user asked for.'
  s.author           = 'Quillory'
  s.homepage         = 'https://quillory.example'
  s.platforms        = { :ios => '16.4' }
  s.swift_version    = '5.9'
  s.source           = { git: '' }
  s.static_framework = true
  s.frameworks       = 'Intents', 'IntentsUI'
  s.source_files     = '**/*.swift'
  s.pod_target_xcconfig = { 'DEFINES_MODULE' => 'YES' }

  s.dependency 'ExpoModulesCore'
end
